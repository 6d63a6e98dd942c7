import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const art = artOf('remote/-activity/-midautumn/activity/textures/texture');
const ranks = artOf('remote/-passCard/ranks/textures/rows');

export default rulePage('mid_atum_rank_rule_view', {
  title: '排行说明',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去合成' },
  steps: [
    { shows: [frame('res_36'), 'next', ranks.frame('rank_01')], words: '合成攒来的灯火算名次' },
    { shows: [art.frame('smallicon_1'), 'next', frame('res_36')], words: '一支蜡烛算一点灯火' },
    { shows: [frame('calendar'), 'next', frame('res_36')], words: '今日榜只比今天攒的' },
    { shows: [ranks.frame('rank_01'), 'next', ranks.frame('rank_box02')], words: '每天前三名有宝箱' },
    { shows: [frame('head/cat'), frame('head/fox'), frame('head/bear')], words: '三十位邻居是一组' },
    { shows: [ranks.frame('rank_box01'), ranks.frame('rank_box04')], words: '小组前十名，结束开箱' },
    { shows: [frame('head/cat'), 'next', ranks.frame('rank_01')], words: '总榜看谁攒得最多' },
    { shows: [frame('calendar'), 'next', frame('gift')], words: '结束后，宝箱送上门' },
  ],
});
