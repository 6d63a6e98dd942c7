import { beforeEach, expect, test } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { ActivityType } from '#activity/ActivityType';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { PlayerManager } from '#data/PlayerManager';
import { ClientActivityType } from '#framework/GameEnum';
import { TickManager } from '#framework/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { make } from '#schema/codec';
import { EnActivityType as Event, PayOrderSchema, EnPayPointType as Point } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { orderDelivered } from '../delivery/paidMoments';
import { ActivityGiftpackController } from './ActivityGiftpackController';
import { BaseActivityGiftController } from './BaseActivityGiftController';
import { EventPackController, type EventPacks } from './EventPackController';

const START = 1_800_000_000;
const tables = readConfig(['content/tables']);
const pack = tables.gifts.find(({ id }) => id === '180003') ?? expect.fail();
const gifts = [
  { ...pack, id: '1', actType: ActivityType.Scratch, limitNum: 2 },
  { ...pack, id: '2', actType: ActivityType.Balloon, limitNum: 3 },
  { ...pack, id: '3', actType: ActivityType.Common, limitNum: 1 },
];

class Balloons extends EventPackController {
  readonly packs: EventPacks = {
    ...new ActivityGiftpackController().packs,
    name: 'balloon',
    event: Event.ACTIVITY_TYPE_BALLOON,
    rows: ActivityType.Balloon,
    extra: '3',
    entrance: ClientActivityType.BALLOON_GIFT,
  };
}

class Bubbles extends BaseActivityGiftController {
  readonly activityType = Event.ACTIVITY_TYPE_WHITE_DAT;
  readonly modelIds = ['7'];
  isNewDay = false;
  override get refreshCondition() {
    return new Map([['7', [this.isNewDay]]]);
  }
}

let stage: Stage;
const save = () => PlayerManager.instance?.userData ?? expect.fail();
const left = () => gifts.map(({ id }) => save().shopData.getGoodsBuyNumberById(id, 0));

/** The server lists one run of each event. */
function announce(...runs: readonly (readonly [type: Event, id: number])[]): void {
  const [startTime, endTime] = [START, START + 9000];
  ActivityManager.data = runs.map(([type, id]) => ({
    activityId: String(id),
    type,
    startTime,
    endTime,
    startShowTime: startTime,
    endShowTime: endTime,
  }));
  stage.entry.getManager(ActivityManager)?.onInit();
}

beforeEach(() => {
  stage = new Stage();
  TickManager.syncTimestamp(START);
  stage.entry.addManager(PlayerManager);
  stage.entry.addManager(ActivityManager);
  ClientConfigManager.override({ ...tables, gifts });
});

test('a new run renews the limits of its packs once, and those of no other event', () => {
  const events = [new ActivityGiftpackController(), new Balloons()];
  const start = () => {
    for (const event of events) event.gameStart();
  };
  announce([Event.ACTIVITY_TYPE_SCRATCH, 11], [Event.ACTIVITY_TYPE_BALLOON, 21]);
  start();
  expect(left()).toEqual([2, 3, 1]);
  for (const { id } of gifts) save().shopData.setGoodsBuyNumberById(id, 0);
  start();
  expect(left()).toEqual([0, 0, 0]);
  announce([Event.ACTIVITY_TYPE_SCRATCH, 12], [Event.ACTIVITY_TYPE_BALLOON, 21]);
  start();
  expect(left()).toEqual([2, 0, 0]);
});

test('the run that an older save remembers still counts', () => {
  save().activityData.giftActivityData.giftActivityIdOne = '11';
  announce([Event.ACTIVITY_TYPE_SCRATCH, 11]);
  new ActivityGiftpackController().gameStart();
  expect(left()).toEqual([0, 0, 0]);
});

test('gifts beside an event are counted for its run, begin anew in time and are forgotten with it', () => {
  const bubbles = new Bubbles();
  announce([Event.ACTIVITY_TYPE_WHITE_DAT, 31]);
  bubbles.init();
  bubbles.gameStart();
  const buy = (pid: string, pointType: Point) => orderDelivered.emit(make(PayOrderSchema, { pid, pointType }));
  buy('7', Point.ACTIVITY_GIFT);
  buy('7', Point.RANDOM_GIFT);
  buy('7', Point.POINT_GIFT);
  buy('8', Point.ACTIVITY_GIFT);
  expect([bubbles.getDataById('7')?.coutn, bubbles.getCanBuy('7', 2), bubbles.getCanBuy('7', 3)]).toEqual([
    2,
    false,
    true,
  ]);
  expect([bubbles.addCount('7', 1, 2), bubbles.getDataById('7')?.coutn]).toEqual([false, 2]);
  bubbles.isNewDay = true;
  bubbles.refreshData();
  expect(bubbles.getCanBuy('7', 1)).toBe(true);
  announce([Event.ACTIVITY_TYPE_WHITE_DAT, 32]);
  bubbles.refreshActivityData();
  expect(save().activityGiftDatas?.packs).toEqual([]);
});
