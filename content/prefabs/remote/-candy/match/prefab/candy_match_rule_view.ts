import { artOf } from '../../../../kit/art';
import { townArt as art } from '../../../../kit/candyTown';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const bread = artOf('remote/-merge/init/icon_merge_items').frame('bread/item_bread_1f950');

export default rulePage('candy_match_rule_view', {
  title: '糖果小镇',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去攒糖果' },
  hint: '点一下，去逛小镇',
  time: 'clock',
  steps: [
    { shows: [bread, '+', bread, 'next', art.frame('candy')], words: '合成好东西，掉出糖果' },
    { shows: [art.frame('candy'), 'next', art.frame('car_1')], words: '花糖果，开到下一栋' },
    { shows: [art.frame('car_1'), 'next', frame('gift')], words: '每到一栋，白送一份礼' },
    { shows: [art.frame('candy'), 'next', art.frame('flag_1')], words: '大奖只有一份，先换先得' },
    { shows: [art.frame('car_2'), art.frame('car_3'), art.frame('car_4')], words: '四个人，看谁先到城堡' },
    { shows: [art.frame('1'), 'next', frame('gift')], words: '到了城堡，按名次领奖' },
  ],
});
