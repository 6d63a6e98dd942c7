import type { EventPlay } from '#activity/testing/EventPlayContext';
import { CandyAdventureCostModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import type { CandyController } from './CandyController';
import { type CandyMatchData, CandyMatchState, LAST_BUILDING } from './CandyMatchData';

/** The bot exchanges candies for a big reward only at this building or a later one. */
const MIN_GIFT_BUILDING = 3;

/** Progress of bots that play without a server. */
const simulatedProgress = new WeakMap<CandyMatchData, { towns: number; building: number }>();

/** Spends the bot's candies in the town. */
export const play: EventPlay = async () => {
  const rules = Entry.getController('CandyController');
  const { record, town } = rules ?? {};
  if (!rules || !record || !town) throw new Error('The code of the candy town is not loaded.');
  if (record.matchState === CandyMatchState.WAITING && !(await town.joinMatch()))
    return driveWithoutServer(rules, record);
  await visitTown(rules);
  return { towns: record.rewardCnt, building: record.currentBuild, candies: record.candyNum };
};

async function visitTown(rules: CandyController): Promise<void> {
  const { town } = rules;
  if (!(await town.refreshMathData())) return;
  while (town.forward());
  const here = town.building(town.currentBuilding);
  // The last building has no big reward.
  const hasGift = here?.bigReward && here.roomId >= MIN_GIFT_BUILDING && !here.occupyUser;
  const canPay = here !== undefined && here.occupyCost <= rules.candies;
  if (hasGift && canPay && !town.getMyExchangeRewards().length) await town.occupyRoom(here.roomId);
  if (town.isFinished) await town.takeReward();
}

/**
 * Simulates the drive without a server. The bot pays for each building, and for the big reward at building
 * `MIN_GIFT_BUILDING`.
 */
function driveWithoutServer(rules: CandyController, record: CandyMatchData) {
  const rows = CandyAdventureCostModel.modelsArray;
  const last = Math.max(...rows.map(({ matchTimes }) => matchTimes));
  const progress = simulatedProgress.get(record) ?? { towns: 0, building: 0 };
  simulatedProgress.set(record, progress);
  for (;;) {
    const times = Math.min(progress.towns + 1, last);
    const next = rows.find(({ matchTimes, roomId }) => matchTimes === times && roomId === progress.building + 1);
    const gift = next?.roomId === MIN_GIFT_BUILDING ? next.occupyCost : 0;
    if (!next || !rules.minusCandy(next.arriveCost + gift)) return { ...progress, candies: record.candyNum };
    progress.building = next.roomId % LAST_BUILDING;
    if (!progress.building) progress.towns++;
  }
}
