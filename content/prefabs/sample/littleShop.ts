// The little shop as it opens, without and with points.
import { type Gift, item, littleShop, thing } from '../kit/littleShop';

const gifts: readonly Gift[] = [
  { rewards: [thing('res_1', '×10')], price: '', points: '5', plate: 'big01' },
  { rewards: [item('bread/item_bread_1f950')], price: '', video: true, points: '10', plate: 'big02' },
  { rewards: [thing('res_3', '×20')], price: '', points: '5', plate: 'big03' },
  { rewards: [thing('res_2', '×40'), thing('res_1', '×50')], price: '¥3', worth: true, points: '20', plate: 'big04' },
  { rewards: [thing('res_3', '×20')], price: '', points: '5', plate: 'big05' },
  { rewards: [item('garden/item_garden_1f337'), thing('res_1', '×10')], price: '', video: true, plate: 'big06' },
];
export const plain = littleShop(
  'plain',
  gifts.map(({ points: _points, ...gift }) => gift),
);
export const points = littleShop('points', gifts, true);
