// A pass with 12 reached levels, for a player who has not bought any track.
import { atlasFrame } from '#engine/assets/formats';
import { asset } from '#engine/prefab/builder';
import { type Gift, type GiftState, LEVEL_ROW, levelRow } from '../kit/passes';
import { passScreen } from '../kit/passScreen';
import { frame } from '../kit/picture';
import { gardenPass } from '../remote/-passCard/-mainPassCard/passCard/Prefab/main_pass_card_view';

const item = (name: string) =>
  asset('spriteFrame', atlasFrame('remote/-merge/init/icon_merge_items', `${name.split('_')[1]}/${name}`));
const gift = (icon: Gift['icon'], amount = 1): Gift => ({ icon, amount });
const energy = (amount: number) => gift(frame('res_1'), amount);
const diamonds = (amount: number) => gift(frame('res_2'), amount);
const parcel = gift(item('item_gift_1f4e6-x3'));
const soda = (amount = 1) => gift(item('item_gift_1f964'), amount);
const post = (amount = 1) => gift(item('item_gift_1f4ec'), amount);
const star = (amount = 1) => gift(item('item_gift_1f31f'), amount);
const popcorn = gift(item('item_gift_1f37f'), 2);

const levels: readonly (readonly (readonly Gift[])[])[] = [
  [[diamonds(5)], [star()], [star(2)]],
  [[parcel], [diamonds(15), energy(60)], [diamonds(30), energy(100)]],
  [[energy(20)], [parcel], [energy(120)]],
  [[gift(item('item_prop_23f0'))], [energy(50)], [diamonds(20)]],
  [[popcorn], [diamonds(10)], [soda(2)]],
  [[diamonds(5)], [soda()], [diamonds(25)]],
  [[gift(item('item_gift_1f38a'), 2)], [post()], [post(2)]],
  [[energy(25)], [energy(60)], [energy(120)]],
];
const CURRENT_LEVEL = 12;

const rows = levels.map(([normal = [], middle = [], high = []], i) => {
  const level = 9 + i;
  const reached = level <= CURRENT_LEVEL;
  const state: GiftState = !reached ? 'locked' : level < CURRENT_LEVEL ? 'done' : 'ready';
  return levelRow(
    `row_${level}`,
    {
      level,
      reached,
      progress: level < CURRENT_LEVEL ? 1 : level === CURRENT_LEVEL ? 14 / 34 : 0,
      current: level === CURRENT_LEVEL,
      normal: { gifts: normal, state },
      middle: { gifts: middle, state: 'locked' },
      high: { gifts: high, state: 'locked' },
    },
    { at: [0, -LEVEL_ROW.height * i] },
  );
});

export default passScreen('pass', {
  ...gardenPass,
  shown: {
    time: '6天 14时',
    level: CURRENT_LEVEL + 1,
    has: 14,
    needs: 34,
    next: popcorn,
    rows,
    claims: 1,
    scrolled: 122,
  },
});
