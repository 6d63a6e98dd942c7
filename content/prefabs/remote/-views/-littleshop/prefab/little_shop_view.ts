import { currencyReward, itemReward, littleShop, shopItem } from '../../../../kit/littleShop';

export default {
  little_shop_view: littleShop('little_shop_view'),
  shop_item: shopItem('shop_item', { rewards: [], price: '' }),
  /** A reward that is an item of the board. `shop_resource` is for other rewards. */
  shop_merge_item: itemReward('gift/item_gift_1f381', '×2', 'shop_merge_item'),
  shop_resource: currencyReward('res_2', '×20', 'shop_resource'),
};
