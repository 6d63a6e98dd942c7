// Packs with silver coins for the scratch cards.
import { eventPacks } from '../../../../kit/eventPacks';

const usual = { left: '1/1', time: '', goods: [] } as const;

export default eventPacks('activity_giftpack_view', '银币礼包', [
  ['stage_coral', { ...usual, pack: 'pack_180123', title: '180123', price: '￥30', old: '￥44', discount: '6.9折' }],
  ['stage_gold', { ...usual, pack: 'pack_180122', title: '180122', price: '￥12', old: '￥17', discount: '7.1折' }],
  ['stage_mint', { ...usual, pack: 'pack_180121', title: '180121', price: '￥6', old: '￥9', discount: '6.7折' }],
]);
