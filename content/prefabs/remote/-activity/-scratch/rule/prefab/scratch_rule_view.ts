import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const art = artOf('remote/-activity/-scratch/main/textures/card');
const coin = frame('res_22');

export default rulePage('scratch_rule_view', {
  title: '怎么玩',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '知道啦' },
  time: 'clock',
  steps: [
    { shows: [frame('res_1'), 'next', coin], words: '花掉体力，掉出银币' },
    { shows: [coin, 'next', art.frame('item_top_1')], words: '一枚银币刮开一格' },
    { shows: [art.frame('item_top_1'), 'next', art.frame('prize')], words: '十六格里藏着大奖' },
    { shows: [art.frame('prize'), 'next', art.frame('item_top_1')], words: '找到大奖，免费换新卡' },
    { shows: ['×16', 'next', coin, '×13'], words: '全部一起刮，更省银币' },
    { shows: [art.frame('item_top_2'), 'next', frame('gift')], words: '卡面是金色，奖品更好' },
  ],
});
