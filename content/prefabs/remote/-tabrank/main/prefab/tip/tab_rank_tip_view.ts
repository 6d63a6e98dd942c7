import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const ranks = artOf('remote/-passCard/ranks/textures/rows');
const medals = artOf('remote/-tabrank/main/textures/league');

export default rulePage('tab_rank_tip_view', {
  title: '花园联赛',
  mask: 'all_mask',
  go: { name: 'step_5', label: '知道啦' },
  steps: [
    { shows: [frame('head/rabbit'), frame('head/panda'), frame('head/dog')], words: '十二位邻居，比一周' },
    { shows: [frame('bell'), 'next', frame('res_0')], words: '订单里的星星都算' },
    { shows: [medals.frame('grade_5'), 'next', medals.frame('grade_6')], words: '名次靠前，就升一级' },
    { shows: [frame('calendar'), 'next', ranks.frame('rank_box01')], words: '每到周一，来开宝箱' },
  ],
});
