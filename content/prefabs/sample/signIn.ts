// The sign-in rewards on the third day. The second day was missed.
import { goodsCell } from '../kit/packs';
import type { Frame } from '../kit/picture';
import { signIn } from '../kit/signIn';

const gifts = (...all: readonly (readonly [Frame, string])[]) =>
  all.map(([shown, amount]) => goodsCell(shown, amount, all.length === 1 ? { scale: 1.25 } : {}));

export default signIn(
  'signIn',
  ['taken', 'missed', 'today'],
  [
    gifts(['res_1', '×30'], ['res_3', '×20']),
    gifts(['res_2', '×5'], ['res_3', '×20']),
    gifts(['gift', ''], ['res_3', '×30']),
    gifts(['res_1', '×50']),
    gifts(['res_2', '×8'], ['res_3', '×30']),
    gifts(['gift', ''], ['res_3', '×40']),
    gifts(['res_2', '×20'], ['res_1', '×60'], ['res_3', '×60']),
  ],
);
