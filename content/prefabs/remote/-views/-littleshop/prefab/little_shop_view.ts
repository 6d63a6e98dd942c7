import { currencyReward, itemReward, littleShop, shopItem } from '../../../../kit/littleShop';

export default {
  little_shop_view: littleShop('little_shop_view'),
  shop_item: shopItem('shop_item', { rewards: [], price: '' }),
  /** Rewards of a gift: an item of the board, or anything else. */
  shop_merge_item: itemReward('gift/item_gift_1f381', '×2', 'shop_merge_item'),
  shop_resource: currencyReward('res_2', '×20', 'shop_resource'),
};
