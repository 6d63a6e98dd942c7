import { artOf } from '../../../../kit/art';
import { adaptToCup, firstCupPoint } from '../../../../kit/cups';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const ranks = artOf('remote/-passCard/ranks/textures/rows');

export default adaptToCup(
  rulePage('cup_rank_rule_view', {
    title: '排行说明',
    mask: 'all_mask',
    go: { name: 'go_btn', label: '去合成' },
    steps: [
      { shows: [frame('bell'), 'next', firstCupPoint], words: '杯赛的订单，会给分' },
      { shows: [frame('calendar'), 'next', ranks.frame('rank_box02')], words: '每天前三名有宝箱' },
      { shows: [frame('head/fox'), frame('head/cat'), frame('head/bear')], words: '三十位邻居是一组' },
      { shows: [ranks.frame('rank_box01'), ranks.frame('rank_box04')], words: '小组前十名，结束开箱' },
    ],
  }),
);
