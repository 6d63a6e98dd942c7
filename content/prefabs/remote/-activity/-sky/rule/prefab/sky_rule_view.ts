import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';
import { skyArt as art } from '../../../../../kit/sky';

const balloon = art.frame('balloon');

export default rulePage('sky_rule_view', {
  title: '怎么玩',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去合成' },
  time: 'clock',
  steps: [
    { shows: [balloon, 'VS', balloon], words: '五只热气球一起飞' },
    { shows: [frame('res_1'), 'next', balloon], words: '每合成一次，飞高一点' },
    { shows: [art.frame('medal_1'), 'next', art.frame('box_1')], words: '每个名次都有礼盒' },
    { shows: [art.frame('rainbow'), 'next', frame('gift')], words: '彩虹下到达，多一份礼' },
    { shows: [art.frame('note'), 'next', art.frame('meteor')], words: '手账任务送流星碎片' },
    { shows: [art.frame('meteor'), 'next', art.frame('star')], words: '碎片够了，许个愿' },
  ],
});
