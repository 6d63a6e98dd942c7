import { eventPacks } from '../../../kit/eventPacks';

const cell = { discount: '6.6折', left: '2/2', time: '', goods: [] };

/** Packs of the firefly event. Code replaces the example values. */
export default eventPacks('firefly_gift_pack_view', '萤火礼包', [
  ['stage_coral', { ...cell, pack: 'pack_180193', title: '180193', price: '￥30', old: '￥46' }],
  ['stage_mint', { ...cell, pack: 'pack_180192', title: '180192', price: '￥12', old: '￥18' }],
  ['stage_coral', { ...cell, pack: 'pack_180191', title: '180191', price: '￥6', old: '￥10' }],
]);
