// Packs with energy and diamonds for the fan event: a small daily pack and three larger ones.
import { threePacks } from '../../../../../../kit/eventPacks';

export default {
  three_gift_pack_view: threePacks(
    'three_gift_pack_view',
    54,
    '舞台小铺',
    { pack: 'pack_180541', title: '几块灯牌', price: '￥3', ground: 'stage_gold' },
    [
      { pack: 'pack_180542', title: '舞台小包', price: '￥6', ground: 'stage_mint' },
      { pack: 'pack_180543', title: '舞台花车', price: '￥18', ground: 'stage_coral' },
      { pack: 'pack_180544', title: '巨星大礼盒', price: '￥30', ground: 'stage_blue' },
    ],
  ),
};
