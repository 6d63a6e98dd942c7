import { eventPacks } from '../../../../kit/eventPacks';

const cell = { discount: '6.6折', left: '2/2', time: '', goods: [] };

/** Packs of the workshop event. Code replaces the example values. */
export default eventPacks('workshop_gift_pack_view', '工坊礼包', [
  ['stage_coral', { ...cell, pack: 'pack_180173', title: '180173', price: '￥30', old: '￥46' }],
  ['stage_mint', { ...cell, pack: 'pack_180172', title: '180172', price: '￥12', old: '￥18' }],
  ['stage_coral', { ...cell, pack: 'pack_180171', title: '180171', price: '￥6', old: '￥10' }],
]);
