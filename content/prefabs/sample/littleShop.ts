// The little shop, with and without points.
import { currencyReward, type Gift, itemReward, littleShop } from '../kit/littleShop';

const gifts: readonly Gift[] = [
  { rewards: [currencyReward('res_1', '×10')], price: '', points: '5', plate: 'big01' },
  { rewards: [itemReward('bread/item_bread_1f950')], price: '', video: true, points: '10', plate: 'big02' },
  { rewards: [currencyReward('res_3', '×20')], price: '', points: '5', plate: 'big03' },
  {
    rewards: [currencyReward('res_2', '×40'), currencyReward('res_1', '×50')],
    price: '￥3',
    isBargain: true,
    points: '20',
    plate: 'big04',
  },
  { rewards: [currencyReward('res_3', '×20')], price: '', points: '5', plate: 'big05' },
  {
    rewards: [itemReward('garden/item_garden_1f337'), currencyReward('res_1', '×10')],
    price: '',
    video: true,
    plate: 'big06',
  },
];
export const plain = littleShop(
  'plain',
  gifts.map(({ points: _points, ...gift }) => gift),
);
export const points = littleShop('points', gifts, true);
