// The daily tasks. Five of nine are done.
import { atlasFrame } from '#engine/assets/formats';
import { asset } from '#engine/prefab/builder';
import { dailyScreen } from '../kit/daily';
import { type Gift, type GiftState, LEVEL_ROW, levelRow, twoTracks } from '../kit/passes';
import { frame } from '../kit/picture';

const item = (name: string) =>
  asset('spriteFrame', atlasFrame('remote/-merge/init/icon_merge_items', `${name.split('_')[1]}/${name}`));
const energy = (amount: number): Gift => ({ icon: frame('res_1'), amount });
const diamonds = (amount: number): Gift => ({ icon: frame('res_2'), amount });
const thing = (name: string, amount = 1): Gift => ({ icon: item(name), amount });
const parcel = thing('item_gift_1f4e6-x3');

const levels: readonly (readonly [free: readonly Gift[], paid: readonly Gift[]])[] = [
  [[thing('item_prop_1fa84'), thing('item_prop_23f1-fe0f')], [diamonds(15)]],
  [[energy(25)], [thing('item_gift_1f964')]],
  [[parcel], [diamonds(15), energy(60)]],
  [[thing('item_prop_23f0')], [energy(60)]],
  [[diamonds(5)], [thing('item_gift_1f36f', 2)]],
  [[thing('item_gift_1f36f')], [diamonds(20)]],
  [[energy(25)], [parcel]],
];
const CURRENT_LEVEL = 9;
const rows = levels.map(([free, paid], i) => {
  const level = 8 + i;
  const state: GiftState = level > CURRENT_LEVEL ? 'locked' : level < CURRENT_LEVEL ? 'done' : 'ready';
  const progress = level < CURRENT_LEVEL ? 1 : level === CURRENT_LEVEL ? 98 / 160 : 0;
  return levelRow(
    `row_${level}`,
    {
      level,
      tracks: twoTracks,
      reached: level <= CURRENT_LEVEL,
      current: level === CURRENT_LEVEL,
      progress,
      normal: { gifts: free, state },
      middle: { gifts: paid, state: 'locked' },
    },
    { at: [0, -LEVEL_ROW.height * i] },
  );
});

export default dailyScreen('daily', {
  time: '23天 8时',
  level: CURRENT_LEVEL + 1,
  has: 98,
  needs: 160,
  next: parcel,
  rows,
  scrolled: 126,
  finished: 5,
  refresh: '13:26:08',
  tasks: [
    { detail: 3, words: '完成 22 个订单', has: 15, goal: 22, points: 20 },
    { detail: 2, words: '订单里得到 105 颗星星', has: 82, goal: 105, points: 20 },
    { kind: 1, detail: 5, words: '合成 3 个郁金香', has: 1, goal: 3, points: 10, thing: item('item_garden_1f337') },
    { kind: 2, isLocked: true },
    { detail: 1, words: '用掉 150 点体力', has: 150, goal: 150, points: 15 },
  ],
});
