// The days of a VIP card, for players with and without it.
import { vipDay } from '../kit/vipDay';
import { vipDays } from '../kit/vipDays';

const days = [
  vipDay('claimed', '12/20'),
  vipDay('missed', '12/21'),
  vipDay('missed', '12/22'),
  vipDay('today', '12/23'),
  vipDay('later', '12/24'),
  vipDay('later', '12/25'),
];
export const owned = vipDays('owned', true, days);
export const none = vipDays(
  'none',
  false,
  ['12/23', '12/24', '12/25', '12/26', '12/27'].map((date) => vipDay('later', date)),
);
