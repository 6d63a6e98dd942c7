// A pass with two reached levels, for a player who has not bought any track.
import { CLIMB_ROW, climbRow, climbScreen } from '../kit/climb';
import type { Gift, GiftState } from '../kit/passes';
import { frame } from '../kit/picture';

const gift = (icon: Parameters<typeof frame>[0], amount = 1): Gift => ({ icon: frame(icon), amount });
const CURRENT_LEVEL = 2;
const levels: readonly (readonly [normal: Gift, middle: Gift, high: Gift])[] = [
  [gift('res_1', 15), gift('res_1', 50), gift('res_2', 30)],
  [gift('gift'), gift('res_2', 5), gift('res_1', 70)],
  [gift('res_2', 3), gift('res_2', 10), gift('res_2', 20)],
  [gift('res_1', 20), gift('res_1', 40), gift('res_2', 15)],
  [gift('cards'), gift('res_2', 10), gift('cards', 3)],
];

const rows = levels.map(([normal, middle, high], i) => {
  const level = i + 1;
  const state: GiftState = level > CURRENT_LEVEL ? 'locked' : level < CURRENT_LEVEL ? 'done' : 'ready';
  return climbRow(
    `row_${level}`,
    {
      level,
      reached: level <= CURRENT_LEVEL,
      progress: level < CURRENT_LEVEL ? 1 : level === CURRENT_LEVEL ? 0.6 : 0,
      unlockable: level === CURRENT_LEVEL + 1,
      normal: { gifts: [normal], state },
      middle: { gifts: [middle], state: 'locked' },
      high: { gifts: [high], state: 'locked' },
      ...(level === CURRENT_LEVEL && { current: [8, 14] }),
    },
    { at: [0, -(levels.length - level) * CLIMB_ROW.height] },
  );
});

export default climbScreen('climb', {
  folder: 'remote/-passcard/cardbattlepass/prefab',
  title: '气球派对',
  marker: 'remote/tasknpcspine-j/NPC5',
  points: frame('res_1'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥25'],
  shown: { time: '5天 23时', level: CURRENT_LEVEL + 1, has: 8, needs: 14, next: gift('res_2', 3), rows, claims: 1 },
});
