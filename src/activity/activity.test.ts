/*
 * Runs live events on a headless stage with a controlled clock and checks which hooks and change
 * events follow. A test sets the list of event runs, starts the game through `begin`, then moves
 * the clock by jumps and by simulated seconds. The rule classes write each hook call into `heard`,
 * while listeners write dispatched changes into the shared `changes`, so the order of leaving,
 * closing, beginning and opening can be compared. The list must be in place before `begin`,
 * because that call starts the managers. The last test covers the start of a day instead.
 */
import { fromBinary, toBinary } from '@bufbuild/protobuf';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { savedRecord } from '#data/models/savedRecord';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { fillSaveTables } from '#data/testing/testTables';
import type { NewClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { Socket } from '#net/Socket';
import { serverRoomEntered } from '#net/serverRoomEntered';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import {
  EnActivityType,
  EnRewardType,
  RankDataSchema,
  type RewardItem,
  RewardItemSchema,
  UserResourceDataSchema,
} from '#schema/pb';
import type { RunEnd } from './Activity';
import { ActivityCtrlManager } from './ActivityCtrlManager';
import { ActivityManager } from './ActivityManager';
import { BaseActivityController } from './BaseActivityController';
import { newDay } from './day/newDay';
import { OnGameStartManager } from './day/OnGameStartManager';
import { eventFeature } from './kit/eventFeature';
import { popupByName } from './popups/Popup';

/**
 * Base of the clock in Unix seconds. Times in the tests are offsets from it, so 12 means START +
 * 12.
 */
const START = 1_800_000_000;
const { ACTIVITY_TYPE_BINGO: BINGO, ACTIVITY_TYPE_SKY: SKY } = EnActivityType;
/**
 * Builds one entry of the server's list. `show` is the time in which the event is visible and
 * `play` the time in which it can be played, both as [start, end] in seconds after START.
 */
const run = (activityId: string, type: EnActivityType, show: [number, number], play: [number, number]) => ({
  activityId,
  type,
  startShowTime: START + show[0],
  endShowTime: START + show[1],
  startTime: START + play[0],
  endTime: START + play[1],
});

/**
 * Records the hook calls in order. The entries name the run by `cacheActivityId`, so a test can
 * see whether a hook ran for the old run or the new one.
 */
class BingoRules extends BaseActivityController {
  readonly activityType = BINGO;
  readonly record = new (savedRecord(RankDataSchema, { activityId: '0', hasSelectedGroup: false }))();
  readonly heard: string[] = [];

  override clearOldActivityData(): void {
    // The base method must run first: the entry pushed afterwards names the run that begins, for
    // example `begin 51`, and not the one before it.
    super.clearOldActivityData();
    this.heard.push(`begin ${this.cacheActivityId}`);
  }

  override onCurActivityOpenStatusChange(): void {
    this.heard.push(this.isActivityOpen ? 'open' : 'closed');
  }

  protected override leaveRun(): readonly RewardItem[] {
    // Here the id must still be that of the run being left. The returned reward of amount 2 is
    // what the popup test later expects to be shown.
    this.heard.push(`leave ${this.cacheActivityId}`);
    return [make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_POWER, itemId: '1', amount: 2 })];
  }

  protected override onPlayable(): void {
    this.heard.push('play');
  }
}

/** Event that is left at the end of the show, because players can spend their shells until then. */
class ShellRules extends BingoRules {
  /**
   * With run 51, this moves the leaving from second 40, the end of play, to second 60, the end of
   * the show.
   */
  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }
}

/**
 * Adds 5 coins at the beginning of a run and names the coin as a currency of the event. The tests
 * then expect 5 coins during the run and 0 after it is left.
 */
class GiftRules extends BingoRules {
  override clearOldActivityData(): void {
    super.clearOldActivityData();
    PlayerManager.instance?.userResData.addResource(ResourceType.BingoCoin, 5);
  }

  protected override get currencies(): readonly ResourceType[] {
    return [ResourceType.BingoCoin];
  }
}

let stage: Stage;
/**
 * Tests replace this array to forget earlier changes. The listeners read the variable at each
 * call, so they write to the new array.
 */
let changes: string[];

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  TickManager.syncTimestamp(START);
  stage.entry.addManager(PlayerManager);
  // The shows of 51 and 53 overlap from second 50 to 60, though both have the same type. The
  // managers are not added here, so that a test can still replace the list before `begin`.
  ActivityManager.data = [
    run('51', BINGO, [5, 60], [10, 40]),
    run('52', SKY, [10, 20], [10, 20]),
    run('53', BINGO, [50, 90], [60, 90]),
  ];
  changes = [];
});

/**
 * Starts the game with a player whose saved record belongs to the run `record`; '0' stands for no
 * run. The record and the listeners must be set before `onGameStart`, because that call can
 * already leave or begin a run.
 */
function begin(type: NewClass<BingoRules> = BingoRules, record = '0'): BingoRules {
  stage.entry.addManager(ActivityManager);
  stage.entry.addManager(ActivityCtrlManager);
  const rules = stage.controller(type);
  rules.record.activityId = record;
  for (const [name, sign] of [
    [EventName.ACTIVITY_ONLINE_STATUS_CHANGE, 'show'],
    [EventName.ACTIVITY_OPEN_STATUS_CHANGE, 'play'],
  ] as const) {
    Entry.getManager(EventManager)?.addListener(name, (change) => changes.push(`${sign} ${change?.id}`), stage);
  }
  stage.entry.getManager(ActivityCtrlManager)?.onGameStart();
  return rules;
}

it('does not count the start and the end of an event run as unsent play', async () => {
  const coins = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.BingoCoin) ?? 0;
  // Clears what the setup may have marked, so the checks below see only the effect of the event
  // run.
  unsentPlay.markSent();
  begin(GiftRules);
  await stage.seconds(12);
  expect([coins(), unsentPlay.exists]).toEqual([5, false]);
  // The jump passes the end of play at 40. The two seconds after it let the periodic checks notice
  // the new time.
  TickManager.syncTimestamp(START + 55);
  await stage.seconds(2);
  expect([coins(), unsentPlay.exists]).toEqual([0, false]);
  // Counter-check: the same kind of change does count when it happens outside the start or end of
  // a run.
  PlayerManager.instance?.userResData.addResource(ResourceType.BingoCoin, 1);
  expect(unsentPlay.exists).toBe(true);
});

it('dispatches one event when an event run goes online and when it opens, and uses the first run of each type', async () => {
  begin();
  await stage.seconds(12);
  expect(changes).toEqual(['show 51', 'play 51', 'show 52', 'play 52']);
  const events = Entry.getManager(ActivityManager);
  TickManager.syncTimestamp(START + 55);
  await stage.seconds(2);
  // The same event names announce both directions. Here `play 51` reports the closing at 40, `show
  // 52` and `play 52` the end at 20, and only `show 53` a start.
  expect(changes.slice(4)).toEqual(['play 51', 'show 52', 'play 52', 'show 53']);
  expect(events?.getActivityByType(BINGO)?.isOnlineButClose()).toBe(true);
  expect(events?.getOnlineActivityByType(SKY)).toBeUndefined();
});

describe('when the server sends a new list of event runs during the session', () => {
  it.each([
    ['the old run has already ended by the clock', 61],
    ['the clock of the game is a second late', 59],
  ])('closes the old event run before the next one opens: %s', async (_, at) => {
    ActivityManager.data = [run('51', BINGO, [10, 60], [10, 60])];
    const rules = begin(ShellRules);
    await stage.seconds(12);
    TickManager.syncTimestamp(START + at);
    changes = [];
    // Emptied in place, because `heard` is a readonly field and cannot get a new array.
    rules.heard.length = 0;
    const list = [run('54', BINGO, [60, 90], [60, 90])];
    Socket.stateSignal.next({ activityList: list });
    // In the case of 59, the new list arrives one second before run 51 ends and run 54 starts.
    // Three seconds carry the clock past 60, so both cases must give the same order.
    await stage.seconds(3);
    // The same list can arrive again.
    Socket.stateSignal.next({ activityList: structuredClone(list) });
    await stage.seconds(2);
    expect(changes).toEqual(['show 51', 'play 51', 'show 54', 'play 54']);
    expect(rules.heard).toEqual(['leave 51', 'closed', 'begin 54', 'open']);
    expect(rules.activity?.id).toBe(54);
  });
});

describe('when an event run is missing in the list of the server', () => {
  const coins = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.BingoCoin);
  const send = (...activityList: ReturnType<typeof run>[]) => Socket.stateSignal.next({ activityList });
  const [current, next] = [run('51', BINGO, [10, 60], [10, 40]), run('53', BINGO, [50, 90], [60, 90])];

  it.each([
    ['the list is empty', [current], []],
    ['a later event run of the same type was already in the list', [current, next], [next]],
  ])('continues it until its end, and then starts the next one: %s', async (_, before, after) => {
    ActivityManager.data = before;
    const rules = begin(GiftRules);
    await stage.seconds(12);
    changes = [];
    // A new login reads the list before the game gets the new state.
    serverRoomEntered.emit({ activityList: after });
    send(...after);
    await stage.seconds(2);
    // A missing entry alone changes nothing: the run keeps its 5 coins and no hook is called a
    // second time.
    expect([changes, rules.heard, coins()]).toEqual([[], ['begin 51', 'open'], 5]);
    // This list is not empty and still lacks run 51. The run is left because the clock passes its
    // own end of play at 40.
    send(...after, run('55', SKY, [0, 90], [0, 90]));
    TickManager.syncTimestamp(START + 41);
    await stage.seconds(2);
    expect([rules.heard.slice(2), coins()]).toEqual([['leave 51', 'closed'], 0]);
    TickManager.syncTimestamp(START + 61);
    await stage.seconds(2);
    expect(rules.heard.slice(4)).toEqual(after.length ? ['begin 53', 'open'] : []);
  });

  it('uses the new end as soon as the server lists it again, and leaves it again if the end was postponed', async () => {
    ActivityManager.data = [current];
    const rules = begin();
    await stage.seconds(12);
    send();
    // The clock is at about 12, so an end at 11 is already over. No time passes before the check,
    // which means that the list itself must trigger the leaving.
    send(run('51', BINGO, [10, 60], [10, 11]));
    expect(rules.heard).toEqual(['begin 51', 'open', 'leave 51', 'closed']);
    send(current);
    TickManager.syncTimestamp(START + 41);
    await stage.seconds(2);
    // The reopened run gives `open` without another `begin 51`, so its progress is not reset. It
    // is left a second time at its postponed end.
    expect(rules.heard.slice(4)).toEqual(['open', 'leave 51', 'closed']);
  });
});

it('resets the record only when the next event run can be played', async () => {
  const rules = begin();
  Object.assign(rules.record, { activityId: '50', hasSelectedGroup: true });
  // Run 51 is visible from second 5 but playable only from 10. At 8 the old run has been left, yet
  // its record must still be readable.
  await stage.seconds(8);
  expect(rules.heard).toEqual(['leave 50']);
  expect(rules.record.hasSelectedGroup).toBe(true);
  await stage.seconds(4);
  TickManager.syncTimestamp(START + 45);
  await stage.seconds(2);
  expect(rules.heard).toEqual(['leave 50', 'begin 51', 'open', 'leave 51', 'closed']);
  expect(rules.record).toMatchObject({ activityId: '51', hasSelectedGroup: false });
});

describe('leaves an event run once after its end', () => {
  // Returns what was heard directly after the start, without letting any seconds pass. That is why
  // the row at second 20 expects `begin 51` but no `open`.
  const laterStart = (at: number, type?: NewClass<BingoRules>, record?: string) => {
    TickManager.syncTimestamp(START + at);
    return begin(type, record).heard;
  };

  it.each([
    ['the server no longer lists it', 0, BingoRules, '50', ['leave 50']],
    ['the next one is already open', 20, BingoRules, '50', ['leave 50', 'begin 51']],
    ['its play time has ended', 45, BingoRules, '51', ['leave 51']],
    ['not yet if the event is left at the end of the show', 45, ShellRules, '51', []],
    ['at the end of the show', 70, ShellRules, '51', ['leave 51']],
    ['not if the record had no event run', 0, BingoRules, '0', []],
  ])('if the player was away: %s', (_, at, type, record, heard) => {
    expect(laterStart(at, type, record)).toEqual(heard);
    stage.entry.getManager(ActivityCtrlManager)?.onGameStart();
    // Another start must hear nothing. If run 51 had begun, the record now belongs to it.
    // Otherwise the old id is passed again, so the leaving must be remembered somewhere other than
    // in this id.
    expect(laterStart(at, type, heard.includes('begin 51') ? '51' : record)).toEqual([]);
  });

  it('at the right time during the session', async () => {
    TickManager.syncTimestamp(START + 20);
    const { heard } = begin(ShellRules, '51');
    for (const [at, left] of [
      [45, false],
      [61, true],
    ] as const) {
      TickManager.syncTimestamp(START + at);
      await stage.seconds(2);
      expect(heard.includes('leave 51')).toBe(left);
    }
  });

  it('but not before the server has sent its list', () => {
    ActivityManager.data = undefined;
    // After a login, the server can first send an empty list.
    serverRoomEntered.emit({ activityList: [] });
    Socket.stateSignal.next({ activityList: [] });
    // Run 50 is in no list here, as in the first row above, but an empty list after a login is no
    // proof that it has ended.
    expect(begin(BingoRules, '50').heard).toEqual([]);
  });

  it('and shows the granted rewards once, also after a restart', async () => {
    const box = vi
      .spyOn(FunctionsUtils, 'showFullScreenRewardViewReOrder')
      .mockImplementation((...[, , done]) => done?.());
    const popup = popupByName('LeftRunsTask');
    const show = async () => popup && 'run' in popup && popup.isDue() && (await popup.run());
    // Shows whatever is already waiting. Together with `mockClear` below, this leaves only the
    // reward of run 50 to be counted.
    await show();
    begin(BingoRules, '50');
    box.mockClear();
    const { resData } = PlayerManager.instance?.userData ?? expect.fail();
    const saved = toBinary(UserResourceDataSchema, resData.serialization());
    // Emptied before loading, so the reward can only come back from the saved bytes.
    resData.notes.untold = [];
    resData.deserialization(fromBinary(UserResourceDataSchema, saved));
    expect([await show(), await show()]).toEqual([true, false]);
    expect(box.mock.calls.map(([rewards]) => rewards?.map(({ amount }) => amount))).toEqual([[2]]);
  });

  it('and loads the code of the event for it', () => {
    const save = PlayerManager.instance?.userData ?? expect.fail();
    const { concerns } = eventFeature({ types: [BINGO], record: () => ({ activityId: '50' }) });
    stage.entry.addManager(ActivityManager);
    expect(concerns(save)).toBe(true);
    begin(BingoRules, '50');
    // The record given to the feature still says '50'. The answer changes because the run has now
    // been left.
    expect(concerns(save)).toBe(false);
  });
});

it('opens when the player reaches the level of the event', async () => {
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  const save = PlayerManager.instance?.userData ?? expect.fail();
  const rules = begin();
  const levelUp = (level: number) => {
    save.playerData.level = level;
    Entry.getManager(EventManager)?.dispatchEvent(EventName.UP_LEVEL);
  };
  levelUp(9);
  await stage.seconds(12);
  // At level 9 the run opens by the clock and its event is dispatched, but the player cannot play
  // it yet.
  expect([rules.isPlayable, changes.filter((change) => change === 'play 51')]).toEqual([false, ['play 51']]);
  levelUp(10);
  levelUp(11);
  // Two level-ups follow, yet `begin 51` and `play` are heard once, so a further level does not
  // reset the progress.
  expect([rules.heard, changes.filter((change) => change === 'play 51').length]).toEqual([
    ['begin 51', 'open', 'play', 'open'],
    2,
  ]);
});

it('starts each day once: at the start of the game, and at midnight during the session', async () => {
  const days: number[] = [];
  const resources = PlayerManager.instance?.userData.resData;
  newDay.attach('test', () => {
    days.push(TickManager.timestamp);
    resources?.addResource(ResourceType.Coin, 1);
  });
  unsentPlay.markSent();
  // Next midnight at UTC+8. The eight hours are added before rounding up to a full day and removed
  // afterwards, which gives START + 28,800 here.
  const midnight = Math.ceil((START + 8 * 3600) / 86_400) * 86_400 - 8 * 3600;
  TickManager.syncTimestamp(midnight - 3);
  stage.entry.addManager(OnGameStartManager).onGameStart();
  // Set to 0 after the first day has started, so the 1 expected below must come from the second
  // one.
  Object.assign(resources ?? {}, { freeGashapon: 0 });
  await stage.seconds(2);
  expect(days.length).toBe(1);
  await stage.seconds(4);
  expect([days.length, resources?.freeGashapon, TickManager.isTimeToday(resources?.loginTime ?? 0)]).toEqual([
    2,
    1,
    true,
  ]);
  // Sets the clock back behind midnight. The saved login time is now slightly in the future,
  // within the 60 seconds that `hasDayEnded` tolerates, so neither this nor passing midnight again
  // starts a third day.
  TickManager.syncTimestamp(midnight - 1);
  await stage.seconds(3);
  expect(days.length).toBe(2);
  expect([resources?.getResourceByType(ResourceType.Coin), unsentPlay.exists]).toEqual([2, false]);
  // `newDay` is shared by the whole module and outlives the stage, so the handler has to be
  // removed here.
  newDay.detach('test');
});
