// Small parts of different windows and entrances.
import { node } from '#engine/prefab/builder';
import { earnedPoints } from '../kit/entrances';
import { ITEMS, sheetPicture } from '../kit/store';
import list from '../remote/-activity/entrybuttons-j/prefab/btn_list';
import bet from '../remote/-views/doublebet/double_bet_view';
import info from '../remote/-views/giftpack/parts/pop_info_window';
import lifelong from '../remote/-views/lifelongfund/lifelong_fund_view';

const things = [
  list.get_item_animation,
  earnedPoints('flying_cake', sheetPicture('sprite', ITEMS, 'bread/item_bread_1f370', { size: [104, 104] })),
  info,
  bet.double_bet_tips_view,
  lifelong.point_lock_view,
];
export default node(
  'parts',
  { size: [750, 1334] },
  [],
  things.map((thing, i) => node('place', { at: [0, 460 - i * 220] }, [], [thing])),
);
