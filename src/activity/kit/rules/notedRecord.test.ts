/*
 * Runs a small event on top of `notedRecord` and `Milestones`, and checks that its record survives
 * a merge with server data. `countMerge` raises the points in the record, and `claim` turns them
 * into rewards and notes the rung IDs in the same record. The first test takes one run through
 * claiming, a merged save, its end and the next run. The second one reads a record with missing
 * fields.
 */
import { expect, it } from 'vitest';
import { BaseActivityController } from '#activity/BaseActivityController';
import { openEvent } from '#activity/testing/openEvent';
import { StagerewardModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { decodeParts } from '#data/models/saveBytes';
import { PlayerManager } from '#data/PlayerManager';
import { withServerChanges } from '#data/sync/withServerChanges';
import { controller } from '#framework/classes/decorators';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { Milestones } from './Milestones';
import { notedRecord } from './notedRecord';

// src/events/README.md shows these rules as an example.
const kiteData = notedRecord('kite', { activityId: '', points: 0, claimed: [] as string[] });

@controller('KiteController')
class KiteController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_BINGO;
  readonly heights = new Milestones({
    milestones: () => StagerewardModel.modelsArray,
    pointsOf: ({ order }) => order,
    rewardOf: ({ reward }) => reward,
    isClaimed: ({ id }) => this.record?.claimed.includes(id) ?? false,
    markClaimed: ({ id }) => this.record?.claimed.push(id),
  });

  /**
   * Looks up the record on each access. A stored reference would go stale once `save.override`
   * puts other data in place.
   */
  get record() {
    return kiteData();
  }

  countMerge(): void {
    if (this.isPlayable && this.record) this.record.points += 1;
  }

  /**
   * `due` leaves out claimed rungs, and `claimRewards` marks each rung before granting it, so a
   * second call at the same points grants nothing.
   */
  claim(): readonly RewardItem[] {
    const rewards = this.heights.claimRewards(this.heights.due(this.record?.points ?? 0), GetType.Bingo);
    PlayerManager.sync();
    return rewards;
  }

  protected override leaveRun(): readonly RewardItem[] {
    return this.claim();
  }
}

it('keeps the record if the server changes the save, grants rewards at the end, and starts afresh', async () => {
  const { rules, save, begin, at } = openEvent(KiteController, { startsRules: true });
  const coins = save.resData.getResourceByType(ResourceType.Coin);
  const base = save.takeSnapshot();
  save.resData.addResource(ResourceType.Coin, 80, GetType.Task);
  const server = save.takeSnapshot();
  // Takes the coins back locally, so the 80 coins expected below can only come from the server's
  // snapshot.
  save.resData.minusResource(ResourceType.Coin, 80);
  for (let merges = 0; merges < 10; merges++) rules.countMerge();
  const [first, second] = StagerewardModel.modelsArray.map(({ id }) => id);
  expect(rules.claim()).toHaveLength(2);
  save.override({ data: decodeParts(withServerChanges(base, server, save.takeSnapshot())) }, true);
  expect(save.resData.getResourceByType(ResourceType.Coin)).toBe(coins + 80);
  expect(rules.record).toEqual({ activityId: '1', points: 10, claimed: [first, second] });

  // These points stay unclaimed, so their reward is left for `leaveRun`.
  for (let merges = 0; merges < 5; merges++) rules.countMerge();
  await at(49);
  expect(save.resData.notes.untold).toHaveLength(1);
  begin(2);
  expect(rules.record).toEqual({ activityId: '2', points: 0, claimed: [] });
});

it('adds fields that the stored record does not have yet', () => {
  const { rules, save } = openEvent(KiteController);
  // The defaults are applied first and the stored fields over them, so the ID stays '1' while
  // `points` and `claimed` are filled in.
  save.resData.notes.eventRecords = { kite: { activityId: '1' } };
  expect(rules.record).toEqual({ activityId: '1', points: 0, claimed: [] });
});
