// Packs with sticks. The first one can be bought once a day.
import { eventPacks } from '../../../../kit/eventPacks';

const usual = { time: '', goods: [] } as const;

export default eventPacks(
  'halloween_giftpack_view',
  '彩棒礼包',
  [
    [
      'stage_plum',
      { ...usual, left: '1/1', pack: 'pack_180042', title: '180042', price: '￥12', old: '￥18', discount: '6.7折' },
    ],
    [
      'stage_mint',
      { ...usual, left: '2/2', pack: 'pack_180381', title: '180381', price: '￥6', old: '￥10', discount: '6折' },
    ],
    [
      'stage_coral',
      { ...usual, left: '1/1', pack: 'pack_180382', title: '180382', price: '￥30', old: '￥46', discount: '6.6折' },
    ],
  ],
  { daily: true },
);
