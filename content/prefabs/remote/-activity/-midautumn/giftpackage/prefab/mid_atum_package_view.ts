import { eventPacks } from '../../../../../kit/eventPacks';

const cell = { discount: '6.6折', left: '2/2', time: '', goods: [] };

/** Packs of the event `autumnpacks`. Code replaces the example values. */
export default eventPacks('mid_atum_package_view', '赏月礼包', [
  ['stage_plum', { ...cell, pack: 'pack_180353', title: '180353', price: '￥30', old: '￥46', left: '1/1' }],
  ['stage_blue', { ...cell, pack: 'pack_180352', title: '180352', price: '￥12', old: '￥18' }],
  ['stage_plum', { ...cell, pack: 'pack_180351', title: '180351', price: '￥6', old: '￥10' }],
]);
