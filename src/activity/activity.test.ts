import { beforeEach, expect, it } from 'vitest';
import { PlayerManager } from '#data/PlayerManager';
import { savedRecord } from '#data/savedRecord';
import { fillSaveTables } from '#data/testTables';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { TickManager } from '#framework/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { EnActivityType, RankDataSchema } from '#schema/pb';
import type { ActivityChange } from './Activity';
import { ActivityCtrlManager } from './ActivityCtrlManager';
import { ActivityManager } from './ActivityManager';
import { BaseActivityController } from './BaseActivityController';
import { newDay } from './day/newDay';
import { OnGameStartManager } from './day/OnGameStartManager';

const START = 1_800_000_000;
const { ACTIVITY_TYPE_BINGO: BINGO, ACTIVITY_TYPE_SKY: SKY } = EnActivityType;
const run = (activityId: string, type: EnActivityType, show: [number, number], play: [number, number]) => ({
  activityId,
  type,
  startShowTime: START + show[0],
  endShowTime: START + show[1],
  startTime: START + play[0],
  endTime: START + play[1],
});

class BingoRules extends BaseActivityController {
  readonly activityType = BINGO;
  readonly record = new (savedRecord(RankDataSchema, { activityId: '0', hasSelectedGroup: false }))();
  readonly heard: string[] = [];

  override clearOldActivityData(): void {
    super.clearOldActivityData();
    this.heard.push(`begin ${this.cacheActivityId}`);
  }

  override onCurActivityOpenStatusChange(): void {
    this.heard.push(this.isActivityOpen ? 'open' : 'closed');
  }
}

let stage: Stage;
let changes: string[];

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  TickManager.syncTimestamp(START);
  stage.entry.addManager(PlayerManager);
  ActivityManager.data = [
    run('51', BINGO, [5, 60], [10, 40]),
    run('52', SKY, [10, 20], [10, 20]),
    run('53', BINGO, [50, 90], [60, 90]),
  ];
  changes = [];
});

function begin(): BingoRules {
  stage.entry.addManager(ActivityManager);
  stage.entry.addManager(ActivityCtrlManager);
  const rules = stage.controller(BingoRules);
  for (const [name, sign] of [
    [EventName.ACTIVITY_ONLINE_STATUS_CHANGE, 'show'],
    [EventName.ACTIVITY_OPEN_STATUS_CHANGE, 'play'],
  ] as const) {
    Entry.getManager(EventManager)?.addListener(name, ({ id }: ActivityChange) => changes.push(`${sign} ${id}`), stage);
  }
  stage.entry.getManager(ActivityCtrlManager)?.onGameStart();
  return rules;
}

it('tells when runs show and open, each once, and the first of a type counts', async () => {
  begin();
  await stage.seconds(12);
  expect(changes).toEqual(['show 51', 'play 51', 'show 52', 'play 52']);
  const events = Entry.getManager(ActivityManager);
  TickManager.syncTimestamp(START + 55);
  await stage.seconds(2);
  expect(changes.slice(4)).toEqual(['play 51', 'show 52', 'play 52', 'show 53']);
  expect(events?.getActivityByType(BINGO)?.isOnlineButClose()).toBe(true);
  expect(events?.getOnlineActivityByType(SKY)).toBeUndefined();
});

it("begins an event's record anew when another run can be played, and keeps it until then", async () => {
  const rules = begin();
  Object.assign(rules.record, { activityId: '50', hasSelectedGroup: true });
  await stage.seconds(8);
  expect(rules.heard).toEqual([]);
  await stage.seconds(4);
  TickManager.syncTimestamp(START + 45);
  await stage.seconds(2);
  expect(rules.heard).toEqual(['begin 51', 'open', 'closed']);
  expect(rules.record).toMatchObject({ activityId: '51', hasSelectedGroup: false });
});

it('begins the day once: at a start on another day, and at midnight while somebody plays', async () => {
  const days: number[] = [];
  newDay.attach('test', () => days.push(TickManager.timestamp));
  const resources = PlayerManager.instance?.userData.resData;
  const midnight = Math.ceil((START + 8 * 3600) / 86_400) * 86_400 - 8 * 3600;
  TickManager.syncTimestamp(midnight - 3);
  stage.entry.addManager(OnGameStartManager).onGameStart();
  Object.assign(resources ?? {}, { freeGashapon: 0 });
  await stage.seconds(2);
  expect(days.length).toBe(1);
  await stage.seconds(4);
  expect([days.length, resources?.freeGashapon, TickManager.isTimeToday(resources?.loginTime ?? 0)]).toEqual([
    2,
    1,
    true,
  ]);
  TickManager.syncTimestamp(midnight - 1);
  await stage.seconds(3);
  expect(days.length).toBe(2);
  newDay.detach('test');
});
