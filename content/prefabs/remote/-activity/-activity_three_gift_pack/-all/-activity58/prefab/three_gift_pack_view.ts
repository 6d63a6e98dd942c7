// Packs with coins for the bingo shop: a small daily pack and three larger ones.
import { threePacks } from '../../../../../../kit/eventPacks';

export default {
  three_gift_pack_view: threePacks(
    'three_gift_pack_view',
    58,
    '宾果零钱铺',
    { pack: 'pack_180581', title: '一把宾果币', price: '￥3', ground: 'stage_gold' },
    [
      { pack: 'pack_180582', title: '宾果零钱包', price: '￥6', ground: 'stage_mint' },
      { pack: 'pack_180583', title: '宾果存钱罐', price: '￥18', ground: 'stage_coral' },
      { pack: 'pack_180584', title: '宾果大礼盒', price: '￥30', ground: 'stage_blue' },
    ],
  ),
};
