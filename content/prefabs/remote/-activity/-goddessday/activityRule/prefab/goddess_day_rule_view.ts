import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const signs = artOf('remote/-activity/-goddessday/common-2/texture');
const art = artOf('remote/-activity/-goddessday/main/textures/wheel');

export default rulePage('goddess_day_rule_view', {
  title: '怎么玩',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去攒贝壳' },
  time: 'clock',
  steps: [
    { shows: [frame('res_1'), 'next', frame('res_40')], words: '花掉体力，攒出贝壳' },
    { shows: [frame('res_40'), 'next', frame('res_2')], words: '用贝壳转一次，都有奖' },
    { shows: [frame('gift'), 'next', frame('clock')], words: '赢过的格子歇一会儿' },
    { shows: [signs.frame('inward'), 'next', art.frame('clam')], words: '转到箭头，进里圈' },
    { shows: [signs.frame('conch'), signs.frame('conch'), signs.frame('conch')], words: '集齐三个，换大奖' },
    { shows: [art.frame('clam'), art.frame('clam_shut'), 'next', frame('gift')], words: '里圈拿光，全盘换新' },
    { shows: [frame('res_40'), 'next', frame('res_1')], words: '剩下的贝壳换体力' },
  ],
});
