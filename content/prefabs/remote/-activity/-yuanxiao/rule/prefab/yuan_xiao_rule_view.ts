import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const art = artOf('remote/-activity/-yuanxiao/board/textures/texture');
const pass = artOf('remote/-passCard/trail/textures/pass');

export default rulePage('yuan_xiao_rule_view', {
  title: '怎么玩',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去攒面团' },
  time: 'clock',
  steps: [
    { shows: [frame('res_1'), 'next', frame('res_39')], words: '花掉体力，攒到面团' },
    { shows: [frame('res_39'), 'next', art.frame('ball')], words: '三份面团包一个汤圆' },
    { shows: [art.frame('ball'), art.frame('ball'), 'next', art.frame('pair')], words: '两个一样的合在一起' },
    { shows: [art.frame('three'), art.frame('three'), 'next', art.frame('bowl')], words: '合成满满一碗汤圆' },
    { shows: [art.frame('bowl'), 'next', frame('res_1')], words: '煮好的汤圆换体力' },
    { shows: [art.frame('bowl'), art.frame('bowl'), 'next', frame('energies')], words: '攒得越多，换得越多' },
    { shows: [frame('res_39'), 'next', pass.frame('bloom')], words: '攒面团，手册也升级' },
  ],
});
