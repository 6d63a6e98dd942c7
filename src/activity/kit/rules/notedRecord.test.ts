import { expect, it } from 'vitest';
import { BaseActivityController } from '#activity/BaseActivityController';
import { openEvent } from '#activity/testing/openEvent';
import { GetType } from '#data/enums/GetType';
import { decodeParts } from '#data/models/saveBytes';
import { withServerChanges } from '#data/sync/withServerChanges';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnActivityType } from '#schema/pb';
import { notedRecord } from './notedRecord';

const kiteData = notedRecord('kite', { activityId: '', points: 0, claimed: [] as number[] });

class KiteController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_BINGO;

  get record() {
    return kiteData();
  }
}

it('keeps the record if the server changes the save, and resets it for each event run', () => {
  const { rules, save, begin } = openEvent(KiteController);
  const diamonds = save.resData.getResourceByType(ResourceType.Diamond);
  const base = save.takeSnapshot();
  save.resData.addResource(ResourceType.Diamond, 80, GetType.Task);
  const server = save.takeSnapshot();
  save.resData.minusResource(ResourceType.Diamond, 80);
  const { record = expect.fail('no record') } = rules;
  record.points += 7;
  record.claimed.push(1);
  save.override({ data: decodeParts(withServerChanges(base, server, save.takeSnapshot())) }, true);
  expect(save.resData.getResourceByType(ResourceType.Diamond)).toBe(diamonds + 80);
  expect(rules.record).toEqual({ activityId: '1', points: 7, claimed: [1] });
  begin(2);
  expect(rules.record).toEqual({ activityId: '2', points: 0, claimed: [] });
});

it('adds fields that the stored record does not have yet', () => {
  const { save } = openEvent(KiteController);
  save.resData.notes.eventRecords = { kite: { activityId: '1' } };
  expect(kiteData()).toEqual({ activityId: '1', points: 0, claimed: [] });
});
