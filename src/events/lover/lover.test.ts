/*
 * Checks the rules of the event `lover` together with its registered windows, its room and its
 * bot. Before each test, `beforeEach` opens a fresh event and stores it in `event` and `lover`,
 * which the helpers `data` and `held` read. Tests then move the clock with `event.at` or set the
 * save directly, and compare hearts, stars and visibility. Importing `./register` is needed for
 * its side effects, because the last test looks up the opening page and its popup by name.
 */
import { beforeEach, expect, it, test, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { popupByName } from '#activity/popups/Popup';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import invitation from '#content/prefabs/remote/-activity/-lover/start/prefab/lover_open_view';
import { TaskType } from '#data/enums/TaskType';
import { Label } from '#engine/components/Label';
import { BaseManager } from '#framework/classes/BaseManager';
import { classByName, type NewClass, registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import type { BaseViewController } from '#framework/views/BaseViewController';
import '#framework/views/ViewAnimators';
import { announced } from '#content/calendar';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { SceneHelper } from '#rooms/config/SceneHelper';
import { RoomViewController } from '#rooms/RoomViewController';
import { ChapterActivityController } from './ChapterActivityController';
import { play } from './play';
import './register';

/** Replaces the `TabBarManager`. The player is always in the main module. */
@registerClass('TabBarManager')
class Tabs extends BaseManager {
  readonly isInMainModule = true;
}

const { Lover_star: Heart, Star, Exp, Power } = ResourceType;
const ROOM = '1069001';
let event: OpenEvent<ChapterActivityController>;
let lover: ChapterActivityController;
/**
 * Fails the test at once if the event has no record, so the tests can use the result without a
 * check.
 */
const data = () => lover.activityData ?? expect.fail();
const held = (type: ResourceType) => event.save.resData.getResourceByType(type);

beforeEach(() => {
  event = openEvent(ChapterActivityController, { startsRules: true });
  lover = event.rules;
  // The event uses only the first value of `activityParam`, so the 7 has no effect.
  ActivityManager.data = ActivityManager.data?.map((run) => ({ ...run, activityParam: `${ROOM},7` }));
  // Initializes the manager again, because the room in `activityParam` was changed after the event
  // had been opened.
  event.stage.entry.getManager(ActivityManager)?.onInit();
});

// Results are rounded up: 7 stars × 1.8 = 12.6 gives 13 hearts. The type 999 has no setting and
// counts 1 heart for each star, so 3 × 1.1 = 3.3 gives 4.
test.each([
  [0, 1.2, TaskType.MainTask, 0],
  [7, 1, TaskType.MainTask, 7],
  [7, 1.8, TaskType.MainCardTask, 13],
  [7, 0, TaskType.MainTask, 0],
  [3, 1.1, 999, 4],
])('gives hearts for %i stars with the factor %f', (stars, rate, type, hearts) => {
  data().rate = rate;
  expect(lover.getRewardLoverCount(stars, type)).toBe(hearts);
});

it('can furnish its room only during play', async () => {
  const state = () => [lover.isActivityOpenRoom(ROOM), lover.isActivityOpenRoom('1060001')];
  expect([lover.activityRoomId, ...state()]).toEqual([ROOM, true, false]);
  expect(SceneHelper.checkActivityRoomUnlocked(ROOM)).toBe(true);
  event.save.playerData.level = 13;
  expect(state()).toEqual([false, false]);
  // Raises the level again, so that the false results below come from the end of play and not from
  // level 13.
  event.save.playerData.level = 14;
  await event.at(49);
  expect([...state(), SceneHelper.checkActivityRoomUnlocked(ROOM)]).toEqual([false, false, false]);
});

it('gives bots the same rewards for furniture, and returns to the previous room', async () => {
  RoomConfigController.warmUp();
  // The bot throws an error without this controller, as it buys the furniture through it.
  event.stage.controller(RoomViewController);
  const home = RoomConfigController.curRoomId;
  event.save.resData.setResourceByType(Heart, 175);
  const before = [Exp, Power].map(held);
  // Two pieces cost 170 of the 175 hearts. The remaining 5 do not pay for another piece, which
  // ends the bot's loop.
  expect(await play({ wait: async () => {} })).toEqual({ pieces: 2, hearts: 5 });
  expect([Exp, Power].map((type, i) => held(type) - (before[i] ?? 0))).toEqual([44, 30]);
  expect(RoomConfigController.curRoomId).toBe(home);
});

// With 2 hearts for a star, 5 hearts are 2.5 stars, rounded up to 3. A single heart still gives a
// whole star.
test.each([
  [5, 3],
  [1, 1],
  [0, 0],
])('exchanges %i remaining hearts for %i stars once', async (hearts, stars) => {
  event.save.resData.setResourceByType(Heart, hearts);
  // Hearts cannot be exchanged while the event is still being played, however many the player
  // holds.
  expect(lover.hasHeartsToExchange).toBe(false);
  await event.at(49);
  expect(lover.hasHeartsToExchange).toBe(hearts > 0);
  const before = held(Star);
  // The second call must grant nothing, because the first one has set `getLoverEndReward`. With 0
  // hearts the flag stays false, and the empty balance alone prevents a reward.
  for (let tap = 0; tap < 2; tap++) lover.exchange();
  expect([held(Star) - before, held(Heart), lover.hasHeartsToExchange]).toEqual([stars, 0, false]);
});

it('exchanges remaining hearts when the event run ends, and calculates a new factor for the next one', async () => {
  // The player has got new hearts after an exchange.
  event.save.resData.setResourceByType(Heart, 40);
  // With this flag `exchange` returns an empty list. The 20 stars for 40 hearts must therefore
  // come from `leaveRun`, which does not look at the flag.
  data().getLoverEndReward = true;
  const before = held(Star);
  await event.at(80);
  expect([held(Heart), held(Star) - before]).toEqual([0, 20]);
  event.save.resData.setResourceByType(Heart, 3);
  event.begin(2);
  // Starting a run resets the record but not the hearts, which are stored as a resource.
  expect(held(Heart)).toBe(3);
  expect(data()).toMatchObject({ activityId: '2', getLoverEndReward: false, rate: 1 });
});

it.each([
  ['at home', '1060001', true],
  ['in the room of another event run', '1069002', true],
  ['in its own room', ROOM, false],
])('shows its entrance depending on the current room: %s', (_, room, isSeen) => {
  // The entrance is visible only in the main module. With this manager in place, the result
  // depends on the room alone.
  event.stage.entry.addManager(Tabs);
  vi.spyOn(RoomConfigController, 'curRoomId', 'get').mockReturnValue(room);
  expect(lover.showCenterBtn).toBe(isSeen);
});

it('has a new room in each of two event runs, and then explains once in a run what hearts are used for', async () => {
  const { stage, save } = event;
  stage.entry.addManager(Tabs);
  stage.prefab('remote/-activity/-lover/start/prefab/lover_open_view', invitation);
  const page = stage.controller(classByName('LoverOpenViewController') as NewClass<BaseViewController>);
  const start = TickManager.timestamp;
  /**
   * Plays an event run and finishes its room. Returns the room, the number of pieces that were missing, whether the
   * opening page was due, and whether it showed the text for a finished room.
   */
  const play = async (round: number) => {
    // Rounds 0, 1 and 2 are played on days 37, 93 and 149 after the start. The clock is set before
    // the calendar is read and the manager initialized, so that both use the new day.
    const now = start + (round * 56 + 37) * 86_400;
    TickManager.syncTimestamp(now);
    ActivityManager.data = announced(now, start);
    stage.entry.getManager(ActivityManager)?.onInit();
    const { activityRoomId: roomId } = lover;
    const room = save.activitySceneData.getSceneData(roomId);
    const missing = RoomConfigController.getActivityRoomAllObjectConfig(roomId).filter(
      ({ id }) => !room?.allBuiltObjectIds.includes(id),
    );
    const isDue = () => popupByName('LoverActivityOpenTask')?.isDue();
    // Read before the page opens, because the visit to the room marks the page as seen.
    const came = isDue();
    page.showView();
    await stage.seconds(1);
    const words = page.getView()?.getComponentWithName('open_words', Label)?.text ?? '';
    page.getView()?.getNodeWithName('goto_btn')?.emit('click');
    await stage.seconds(1);
    // The room is finished only after the page has been used, so the page of this round still
    // treats a new room as unfinished.
    for (const { id } of missing) room?.objects.build(id);
    if (room) room.isComplete = true;
    return [roomId, missing.length, came, words === 'lover_room_built'];
  };
  // The rounds run one after the other and share one save. The third returns to the first room,
  // already built in round 0: no piece is left to buy, and the page is due again although this
  // room was seen before.
  expect([await play(0), await play(1), await play(2)]).toEqual([
    [ROOM, 6, true, false],
    ['1069002', 6, true, false],
    [ROOM, 0, true, true],
  ]);
  expect(popupByName('LoverActivityOpenTask')?.isDue()).toBe(false);
});
