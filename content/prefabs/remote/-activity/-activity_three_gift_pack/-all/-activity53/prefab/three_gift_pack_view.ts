// Packs with dough for the dumpling kitchen: a small daily pack and three larger ones.
import { threePacks } from '../../../../../../kit/eventPacks';

export default {
  three_gift_pack_view: threePacks(
    'three_gift_pack_view',
    53,
    '汤圆食材铺',
    { pack: 'pack_180531', title: '几份面团', price: '￥3', ground: 'stage_gold' },
    [
      { pack: 'pack_180532', title: '汤圆小蒸笼', price: '￥6', ground: 'stage_mint' },
      { pack: 'pack_180533', title: '汤圆大锅', price: '￥18', ground: 'stage_coral' },
      { pack: 'pack_180534', title: '团圆食盒', price: '￥30', ground: 'stage_blue' },
    ],
  ),
};
