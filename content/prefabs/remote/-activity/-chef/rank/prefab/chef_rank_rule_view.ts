import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const ranks = artOf('remote/-passCard/ranks/textures/rows');
const hat = artOf('remote/-activity/-chef/textures/chef').frame('icon_hat');

export default rulePage('chef_rank_rule_view', {
  title: '排行说明',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去后厨' },
  steps: [
    { shows: [hat, 'next', ranks.frame('rank_01')], words: '厨师帽多，名次就高' },
    { shows: [frame('calendar'), 'next', hat], words: '今日榜只比今天的' },
    { shows: [ranks.frame('rank_01'), 'next', ranks.frame('rank_box02')], words: '每天前三名有宝箱' },
    { shows: [frame('head/fox'), frame('head/cat'), frame('head/bear')], words: '三十位邻居是一组' },
    { shows: [ranks.frame('rank_box01'), ranks.frame('rank_box04')], words: '小组前十名，结束开箱' },
    { shows: [frame('head/pig'), 'next', ranks.frame('rank_01')], words: '总榜看谁最会做菜' },
  ],
});
