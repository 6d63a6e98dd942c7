import { artOf } from '../../../../../kit/art';
import { doubleBetWindow } from '../../../../../kit/doubleBet';

const items = artOf('remote/-merge/chef/icon_merge_items');
const place = { at: [112, 6], size: [108, 108] } as const;

export default doubleBetWindow('chef_double_bet_view', {
  title: '双倍火力',
  once: 'res_28',
  twice: 'res_28',
  items: [items.picture('thing', 'cold/item_cold_1f345', place), items.picture('thing', 'cold/item_cold_1f95a', place)],
});
