// Gifts for two, with tickets of the raffle: a rose a day, and three sizes.
import { threeLevels } from '../../../../../../kit/eventPacks';

export default {
  three_gift_pack_view: threeLevels(
    'three_gift_pack_view',
    50,
    '花房礼包',
    { pack: 'pack_180161', title: '一枝玫瑰', price: '¥1', ground: 'stage_coral' },
    [
      { pack: 'pack_180162', title: '甜心小盒', price: '¥6', ground: 'stage_mint' },
      { pack: 'pack_180163', title: '花房提篮', price: '¥18', ground: 'stage_gold' },
      { pack: 'pack_180164', title: '满车玫瑰', price: '¥30', ground: 'stage_plum' },
    ],
  ),
};
