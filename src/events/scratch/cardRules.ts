import { drawByWeight } from '#activity/kit/rules/drawByWeight';
import { ScratchModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { pick, shuffle } from '#framework/utils/lists';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { isBig, isSmall, type ScratchData } from './ScratchData';
import { CELL_COUNT, ScratchGroup, ScratchType, SIDE } from './ScratchDefine';

/*
 * Rules for the rewards of a card. They are drawn together with the card, but a cell gets its reward only when it is
 * opened. So these rules can decide how late the big prize appears.
 */

/** Number of rewards of each group on a card. */
export const REWARD_COUNTS = { [ScratchGroup.SMALL]: 8, [ScratchGroup.MIDDLE]: 7, [ScratchGroup.BIG]: 1 } as const;
/** After this many normal cards, players with the required level get a better one. */
export const NORMAL_CARDS_BEFORE_BETTER = 3;
/**
 * The first big prize of an event run is found at the latest when the player opens this many cells of a card one by
 * one.
 */
export const FIRST_PRIZE_CELL = 4;
/**
 * Maximum number of small rewards in a row if cells are opened one by one. More can follow if only small rewards are
 * available.
 */
const MAX_SMALL_IN_A_ROW = 2;

/** Returns the value of `prizeLimit` at the start of an event run. */
export const initialPrizeLimit = (): number => packNumber('scratchFirstLimit');

export const rewardsFor = (type: ScratchType, group: keyof typeof REWARD_COUNTS): readonly ScratchModel[] =>
  ScratchModel.modelsArray.filter((row) => row.type === type && row.group === group);

function drawRewards(type: ScratchType, group: keyof typeof REWARD_COUNTS): readonly string[] {
  const rows = rewardsFor(type, group);
  return Array.from({ length: REWARD_COUNTS[group] }).flatMap(
    () => drawByWeight(rows, ({ weight }) => weight)?.id ?? [],
  );
}

/** Draws a new card. `mayBeBetter` is true if the player has the level for better cards. */
export function drawCard(data: ScratchData, mayBeBetter: boolean): void {
  const isDue = mayBeBetter && data.normalRefreshTimes >= NORMAL_CARDS_BEFORE_BETTER;
  const isBetter = isDue && ScratchModel.modelsArray.some(({ type }) => type === ScratchType.CARD);
  const type = isBetter ? ScratchType.CARD : ScratchType.NORMAL;
  const [prize = data.prizeConfigId] = drawRewards(type, ScratchGroup.BIG);
  Object.assign(data, {
    normalRefreshTimes: isBetter ? 0 : data.normalRefreshTimes + 1,
    rewardConfigs: [...drawRewards(type, ScratchGroup.SMALL), ...drawRewards(type, ScratchGroup.MIDDLE)],
    prizeConfigId: prize,
    grids: [],
    smallRewardTimes: 0,
    lastRefreshTime: TickManager.timestamp,
  });
  if (data.limit <= 1) addPrize(data);
}

/** Opens one cell. Returns the ID of its reward, or '' if the card has no rewards left. */
export function openCell(data: ScratchData, x: number, y: number): string {
  const id = nextReward(data);
  if (!id) return '';
  if (id === data.prizeConfigId) data.hadSecondPrize = true;
  placeReward(data, x + y * SIDE, id);
  if (isBig(id)) data.prizeLimit = GameUtils.clamp(data.limit + initialPrizeLimit() - data.grids.length, 1, CELL_COUNT);
  data.smallRewardTimes = isSmall(id) ? data.smallRewardTimes + 1 : 0;
  const opened = data.grids.length;
  if ((!data.hadSecondPrize && opened >= FIRST_PRIZE_CELL - 1) || opened >= data.limit - 1) addPrize(data);
  return id;
}

/** Opens all remaining cells. Returns the IDs of their rewards. */
export function openRest(data: ScratchData): readonly string[] {
  addPrize(data);
  const found = shuffle(data.rewardConfigs);
  const coveredIndexes = data.coveredIndexes;
  found.toReversed().forEach((id, i) => {
    const place = coveredIndexes[i];
    if (place !== undefined) placeReward(data, place, id);
  });
  data.hadSecondPrize = true;
  return found;
}

/** Adds the big prize to the rewards that can be found from now on. */
function addPrize(data: ScratchData): void {
  const { prizeConfigId, hadGotPrize, hadJoinPrize } = data;
  if (isBig(prizeConfigId) && !hadGotPrize && !hadJoinPrize) data.rewardConfigs.push(prizeConfigId);
}

function nextReward(data: ScratchData): string {
  if (data.hadJoinPrize && !data.hadSecondPrize) return data.prizeConfigId;
  const others = data.rewardConfigs.filter((id) => !isSmall(id));
  const mustSkipSmall = data.smallRewardTimes >= MAX_SMALL_IN_A_ROW && others.length > 0;
  return pick(mustSkipSmall ? others : data.rewardConfigs)[0] ?? '';
}

function placeReward(data: ScratchData, place: number, configId: string): void {
  data.rewardConfigs.splice(data.rewardConfigs.indexOf(configId), 1);
  data.grids.push(make(pb.ScratchGridSchema, { x: place % SIDE, y: Math.floor(place / SIDE), configId }));
}
