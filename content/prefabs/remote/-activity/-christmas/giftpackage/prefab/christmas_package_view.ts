import { eventPacks } from '../../../../../kit/eventPacks';

const cell = { discount: '6.6折', left: '2/2', time: '', goods: [] };

/** Packs with dice. Code replaces the example values. */
export default eventPacks(
  'christmas_package_view',
  '骰子礼包',
  [
    ['stage_mint', { ...cell, pack: 'pack_180055', title: '180055', price: '￥12', old: '￥18', left: '1/1' }],
    ['stage_coral', { ...cell, pack: 'pack_180431', title: '180431', price: '￥6', old: '￥10' }],
    ['stage_gold', { ...cell, pack: 'pack_180432', title: '180432', price: '￥30', old: '￥46' }],
  ],
  { daily: true },
);
