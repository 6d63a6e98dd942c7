// Both funds. The growth fund is shown before and after the purchase.
import { type FundRow, fundRow, fundView, rewardImage, tree } from '../kit/fund';
import lifelongViews, { lifelong } from '../remote/-views/lifelongfund/lifelong_fund_view';

const gems = (amount: string) => rewardImage('res_2', amount);
const energy = (amount: string) => rewardImage('res_1', amount);
const wand = rewardImage('prop/item_prop_1fa84', '', true);

const growth: readonly Omit<FundRow, 'state'>[] = [
  { level: '0', rewards: [] },
  { level: '8', rewards: [gems('×40'), energy('×20')] },
  { level: '10', rewards: [gems('×40'), energy('×30')] },
  { level: '12', rewards: [gems('×45'), energy('×40')] },
  { level: '14', rewards: [gems('×45'), wand] },
  { level: '16', rewards: [gems('×50'), energy('×60')] },
  { level: '18', rewards: [gems('×50'), energy('×80')] },
];
const ladder = (level: number, taken: number, paid: boolean) =>
  growth
    .map((row, i) => {
      const state =
        i === 0 && paid
          ? 'bought'
          : Number(row.level) > level
            ? 'later'
            : !paid
              ? 'offered'
              : i <= taken
                ? 'geted'
                : 'ready';
      const progress = Number(row.level) <= level ? 1 : Number(growth[i - 1]?.level) <= level ? 0.4 : 0;
      return fundRow('item', { ...row, state, progress, board: ((i % 3) + 1) as 1 | 2 | 3 });
    })
    .slice(paid ? 0 : 1)
    .toReversed();
const base = {
  title: '成长基金',
  promise: '陪你升到 25 级，一共结出',
  sum: '460',
  price: '￥30',
  old: '￥50',
  tint: 0xd9f2c4,
  row: 'remote/-views/growthfund/item',
};
const host = () => tree({ at: [-262, -168], scale: 0.72 });

export const offered = fundView('offered', { ...base, host: host() }, ladder(13, 0, false), 96);
export const owned = fundView('owned', { ...base, host: host(), paid: true }, ladder(13, 2, true), 240);

const far: readonly FundRow[] = [
  {
    level: '40',
    rewards: [gems('×150'), wand],
    state: 'later',
    milestone: true,
    point: lifelongViews.point_lock_view,
    board: 1,
  },
  { level: '37', rewards: [gems('×80'), energy('×80')], state: 'later', progress: 0.4, board: 2 },
  { level: '34', rewards: [gems('×80'), energy('×60')], state: 'ready', progress: 1, board: 1 },
  { level: '31', rewards: [gems('×70'), energy('×60')], state: 'geted', progress: 1, board: 3 },
  { level: '28', rewards: [gems('×70'), energy('×60')], state: 'geted', progress: 1, board: 2 },
];
const rows = far.map((row) => fundRow('item', row, {}, true));
export const forever = fundView('forever', { ...lifelong, rebate: '14', paid: true }, rows, -96);
