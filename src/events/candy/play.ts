import type { Play } from '#activity/testing/EventRun';
import { CandyAdventureCostModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import type { CandyController } from './CandyController';
import { type CandyMatchData, CandyMatchState } from './CandyMatchData';
import { type CandyTown, LAST_BUILDING } from './CandyTown';

/** On each way one big gift is exchanged, from this building on. */
const GIFT_AT = 3;

/** Drives through the town as far as the candies last. */
export const play: Play = async () => {
  const rules = Entry.getController('CandyController');
  const { record, town } = rules ?? {};
  if (!rules || !record || !town) throw new Error('There is no candy town.');
  const isAway = record.matchState === CandyMatchState.WAITING && !(await town.joinMatch());
  if (isAway) paceOut(rules, record);
  else await visitTown(town);
  return { towns: record.rewardCnt, building: record.currentBuild, candies: record.candyNum };
};

async function visitTown(town: CandyTown): Promise<void> {
  if (!(await town.refreshMathData())) return;
  while (town.forward());
  const here = town.building(town.at);
  if (here && !here.occupyUser && here.roomId >= GIFT_AT && !town.getMyExchangeRewards().length)
    await town.occupyRoom(here.roomId);
  if (town.isFinished) await town.takeReward();
}

/** Where no server leads a match he pays what a way costs, so that the tables can be measured. */
function paceOut(rules: CandyController, record: CandyMatchData): void {
  const rows = CandyAdventureCostModel.modelsArray;
  const last = Math.max(...rows.map(({ matchTimes }) => matchTimes));
  for (;;) {
    const times = Math.min(record.rewardCnt + 1, last);
    const next = rows.find(({ matchTimes, roomId }) => matchTimes === times && roomId === record.currentBuild + 1);
    const gift = next?.roomId === GIFT_AT ? next.occupyCost : 0;
    if (!next || !rules.minusCandy(next.arriveCost + gift)) return;
    record.currentBuild = next.roomId;
    if (next.roomId < LAST_BUILDING) continue;
    record.rewardCnt++;
    record.resetStartClearData();
  }
}
