import { eventPacks } from '../../../../kit/eventPacks';

const cell = { discount: '7.2折', left: '2/2', time: '', goods: [] };

/** Packs with universal jigsaw pieces. Code replaces the example values. */
export default eventPacks('activity_package_view', '拼图礼包', [
  ['stage_blue', { ...cell, pack: 'pack_180143', title: '180143', price: '￥30', old: '￥42' }],
  ['stage_mint', { ...cell, pack: 'pack_180142', title: '180142', price: '￥12', old: '￥15' }],
  ['stage_blue', { ...cell, pack: 'pack_180141', title: '180141', price: '￥6', old: '￥8' }],
]);
