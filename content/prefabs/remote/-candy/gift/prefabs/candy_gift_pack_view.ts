import { eventPacks } from '../../../../kit/eventPacks';

const cell = { discount: '6.6折', left: '2/2', time: '', goods: [] };

/** Packs of the candy town. Code replaces the example values. */
export default eventPacks('candy_gift_pack_view', '糖果礼包', [
  ['stage_coral', { ...cell, pack: 'pack_180183', title: '180183', price: '￥30', old: '￥46' }],
  ['stage_mint', { ...cell, pack: 'pack_180182', title: '180182', price: '￥12', old: '￥18' }],
  ['stage_coral', { ...cell, pack: 'pack_180181', title: '180181', price: '￥6', old: '￥10' }],
]);
