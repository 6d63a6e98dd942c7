import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const ranks = artOf('remote/-passCard/ranks/textures/rows');

export default rulePage('goddess_day_rank_rule_view', {
  title: '排行说明',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去攒贝壳' },
  steps: [
    { shows: [frame('res_40'), 'next', ranks.frame('rank_01')], words: '攒的贝壳多，名次就高' },
    { shows: [frame('gift'), 'next', frame('res_40')], words: '转来的贝壳不算名次' },
    { shows: [frame('calendar'), 'next', frame('res_40')], words: '今日榜只比今天的贝壳' },
    { shows: [frame('calendar'), 'next', ranks.frame('rank_box02')], words: '每天前三名有宝箱' },
    { shows: [frame('head/fox'), frame('head/cat'), frame('head/bear')], words: '三十位邻居是一组' },
    { shows: [ranks.frame('rank_box01'), ranks.frame('rank_box04')], words: '小组前十名，结束开箱' },
    { shows: [frame('head/fox'), 'next', ranks.frame('rank_01')], words: '总榜看谁攒得最多' },
  ],
});
