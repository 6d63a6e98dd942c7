import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const ranks = artOf('remote/-passCard/ranks/textures/rows');

export default rulePage('yuan_xiao_rank_rule_view', {
  title: '排行说明',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去攒面团' },
  steps: [
    { shows: [frame('res_39'), 'next', ranks.frame('rank_01')], words: '花体力攒面团算名次' },
    { shows: [frame('gift'), 'next', frame('res_39')], words: '礼包里的面团不算' },
    { shows: [frame('calendar'), 'next', frame('res_39')], words: '今日榜只比今天攒的' },
    { shows: [ranks.frame('rank_01'), 'next', ranks.frame('rank_box02')], words: '每天前三名有宝箱' },
    { shows: [frame('head/panda'), frame('head/cat'), frame('head/bear')], words: '三十位邻居是一组' },
    { shows: [ranks.frame('rank_box01'), ranks.frame('rank_box04')], words: '小组前十名，结束开箱' },
    { shows: [frame('head/panda'), 'next', ranks.frame('rank_01')], words: '总榜看谁攒得最多' },
    { shows: [frame('calendar'), 'next', frame('gift')], words: '结束后，宝箱送上门' },
  ],
});
