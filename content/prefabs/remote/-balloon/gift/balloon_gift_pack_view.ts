import { eventPacks } from '../../../kit/eventPacks';

const cell = { discount: '6.6折', left: '2/2', time: '', goods: [] };

/** Packs of the balloon event. Code replaces the example values. */
export default eventPacks('balloon_gift_pack_view', '派对礼包', [
  ['stage_coral', { ...cell, pack: 'pack_180133', title: '180133', price: '￥30', old: '￥46' }],
  ['stage_mint', { ...cell, pack: 'pack_180132', title: '180132', price: '￥12', old: '￥18' }],
  ['stage_coral', { ...cell, pack: 'pack_180131', title: '180131', price: '￥6', old: '￥10' }],
]);
