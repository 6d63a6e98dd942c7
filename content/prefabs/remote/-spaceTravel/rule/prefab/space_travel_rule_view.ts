import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';
import { spaceArt as art, planetArt } from '../../../../kit/space';

const ship = art.frame('rocket');
const planet = (name: '0' | '1' | '2' | '5') => planetArt.frame(name);

export default rulePage('space_travel_rule_view', {
  title: '怎么玩',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去比赛' },
  time: 'clock',
  steps: [
    { shows: [art.frame('parcel'), 'next', planet('0')], words: '开着飞船，去送快递' },
    { shows: [ship, 'VS', ship], words: '五艘飞船一起出发' },
    { shows: [frame('res_1'), 'next', art.frame('star')], words: '合成一次，得一分' },
    { shows: [frame('res_1'), 'x2', 'next', art.frame('star')], words: '双倍体力，也多一分' },
    { shows: [art.frame('star'), 'next', planet('1')], words: '分数够了，就到终点' },
    { shows: [art.frame('medal_1'), art.frame('medal_2'), art.frame('medal_3')], words: '看谁先到' },
    { shows: [art.frame('medal_1'), 'next', art.frame('box_1')], words: '每个名次都有礼盒' },
    { shows: [planet('1'), art.frame('parcel'), art.frame('parcel')], words: '路上再捡两份礼物' },
    { shows: [planet('1'), 'next', planet('2')], words: '接着飞向下一颗星球' },
    { shows: [planet('5'), art.frame('box_1')], words: '飞得越远，礼物越好' },
  ],
});
