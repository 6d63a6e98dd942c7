/*
 * Checks how the room of an event works inside the main game: entering it, its first talk,
 * building in it for stars or hearts, and the way back to the main room. `RoomStage` supplies the
 * save, the prefabs and the passing of time, and small controllers replace the event, the curtain
 * and the talks. The curtain and the talks write to the shared list `seen`, so a test can compare
 * the order of steps. A flow that takes time is started first, then `stage.seconds` moves time on,
 * and only then is its promise awaited.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { TalkModel, VipareaModel, VipsceneModel } from '#config/generated/models';
import sheet from '#content/prefabs/gameassets/-views/Activitybuildroom/prefab/activity_build_room_view';
import buildAnimation from '#content/prefabs/remote/-roombuildanim/normal/build_animation';
import { fillTable } from '#data/testing/testTables';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { dispatch } from '#framework/hooks/EventManager';
import { ActivityBuildRoomViewController } from './build/ActivityBuildRoomViewController';
import './build/ActivityBuildRoomView';
import { BuildRoomViewController } from './build/BuildRoomViewController';
import { SceneHelper } from './config/SceneHelper';
import type { RoomViewController } from './RoomViewController';
import { ROOM_1_ID, ROOM_2_ID, RoomStage, roomOf } from './testing/RoomStage';

const EVENT = '1069001';
const OWN_ANIMATION = `remote/-roombuildanim/${EVENT}/build_animation`;

/** Test double of the event to which the room belongs. */
@registerClass('ChapterActivityController')
class Lover extends BaseController {
  /**
   * Tests switch this while the room is in use. While it is true, furniture costs hearts, and the
   * room counts as unlocked even without the saved `isUnlock` flag.
   */
  isPlayable = false;
  readonly activityRoomId = EVENT;
  isActivityOpenRoom = (roomId: string) => this.isPlayable && roomId === EVENT;
}

/** Test double of the transition. It records in `seen` when the transition covers the screen and when it ends. */
@registerClass('AnimationViewController')
class Curtain extends BaseController {
  playCloseCurtainAnimation(done: () => void): void {
    seen.push('closed');
    done();
  }
  playOpenCurtainAnimation(done: () => void): void {
    seen.push('open');
    done();
  }
}

/**
 * Test double of the window for talks. It records the id before it answers, so a talk that was
 * refused is in `seen` too. With `canOpen` false it reports that the window did not open, and
 * `changeRoom` then does not remember the talk as shown.
 */
@registerClass('NpcDialogViewController')
class Talks extends BaseController {
  canOpen = true;
  async showDialogPromise(talkId: string): Promise<boolean> {
    seen.push(talkId);
    return this.canOpen;
  }
}

/**
 * The doubles read this variable at the time of each call, so a test can assign a new array
 * between two steps and see only what follows.
 */
let seen: string[];
let stage: RoomStage;
let rooms: RoomViewController;
let event: Lover;
let talks: Talks;

beforeEach(async () => {
  seen = [];
  stage = new RoomStage();
  rooms = stage.roomPage;
  const room = { exunlockArea: ROOM_1_ID, linkchapter: '1', starttalk: 'hello', vipanimation: 1, resType: 38 };
  fillTable(VipareaModel, [{ id: EVENT, ...room, unlockprogress: ['1'], unlockreward: ['x'], unlockreward2: ['y'] }]);
  // The two prices differ so that a test can tell from the amount paid which one was used: 2 stars
  // while the event is closed, 50 hearts while it is open. Object '10' names '9' as its
  // `unlockType`, so it cannot be built before '9'.
  const object = { belongArea: Number(EVENT), unlockMagicnum: 2, unlockspecialnum: 50, xpreward: 5 };
  fillTable(VipsceneModel, [
    { id: '9', ...object, buildtype: 1, buildtalk: 'built' },
    { id: '10', ...object, buildtype: 3, buildtalk: 'instead', unlockType: '9' },
  ]);
  fillTable(TalkModel, []);
  stage.prefab(`remote/-activityroom/-room${EVENT}/bg/room`, roomOf(['9', '10']));
  stage.prefab(OWN_ANIMATION, buildAnimation);
  event = stage.controller(Lover);
  stage.controller(Curtain);
  talks = stage.controller(Talks);
  await stage.enter(20);
  // Moving the save on to the second main room makes the first one count as completed. That one is
  // the `exunlockArea` of the event's room, and while the event is closed and nothing is built
  // there, the room stays locked without it, whatever `isUnlock` says.
  stage.save.sceneData.gotoScene(ROOM_2_ID);
  stage.save.sceneData.setStayRoomId(ROOM_2_ID);
});

afterEach(() => engine.reset());

/**
 * Changes the room with `onRoomChange` replaced by an entry in `seen`, which shows when the
 * refresh happens relative to the curtain. The real method is put back afterwards, so later steps
 * of a test use it again.
 */
const visit = async (roomId: string) => {
  const change = vi.spyOn(rooms, 'onRoomChange').mockImplementation(() => void seen.push('refreshed'));
  const done = rooms.tryChangeRoom(roomId);
  await stage.seconds(1);
  await done;
  change.mockRestore();
};

it('opens when it is unlocked, updates everything before the transition ends, and shows its first talk once', async () => {
  await expect(rooms.tryChangeRoom(EVENT)).rejects.toThrow('不可切换到未解锁的房间');
  SceneHelper.setActivityRoomCanUnlock(EVENT);
  for (const roomId of [EVENT, ROOM_2_ID, EVENT]) await visit(roomId);
  // Three visits give three groups of "closed refreshed open". Only the first group is followed by
  // "hello", because the talk is then saved as shown.
  expect(seen.join(' ')).toBe('closed refreshed open hello closed refreshed open closed refreshed open');
  expect([rooms.roomId, rooms.getView()?.getRoom()?.roomId]).toEqual([EVENT, EVENT]);
});

it('shows its first talk again if the window could not open', async () => {
  SceneHelper.setActivityRoomCanUnlock(EVENT);
  talks.canOpen = false;
  for (const roomId of [EVENT, ROOM_2_ID]) await visit(roomId);
  talks.canOpen = true;
  for (const roomId of [EVENT, ROOM_2_ID, EVENT]) await visit(roomId);
  // The event's room is entered three times. The first talk is refused and not remembered, the
  // second opens and is remembered, and the third visit is silent, which makes two entries.
  expect(seen.filter((each) => each === 'hello')).toHaveLength(2);
});

it('has its own build animation and talks, and leads back to the main room when it is finished', async () => {
  SceneHelper.setActivityRoomCanUnlock(EVENT);
  await visit(EVENT);
  const released = vi.spyOn(stage.entry.getManager(AssetsManager) as AssetsManager, 'releaseAsset');
  for (const objectId of ['9', '10']) {
    // Emptied for each build, so that the first entry is the talk of this build and not the
    // curtain of an earlier room change.
    seen = [];
    const done = rooms.runUnlockObjectProcess(objectId);
    await stage.seconds(8);
    await done;
    expect(seen[0]).toBe(objectId === '9' ? 'built' : 'instead');
  }
  // Two builds at 2 stars each take 20 stars down to 16. The current main room in the save does
  // not move, because leaving the room of an event passes an empty `sceneNextRoomId`.
  expect([stage.stars, stage.save.sceneData.currentRoomId, rooms.roomId]).toEqual([16, ROOM_2_ID, ROOM_2_ID]);
  expect(SceneHelper.checkRoomCompleted(EVENT)).toBe(true);
  expect(released.mock.calls.map(([path]) => path)).toContain(OWN_ANIMATION);
  expect([rooms.isInRoomBuildProgress, stage.isBlocked]).toEqual([false, false]);
});

it('leads back to a finished main room, whose next room opens although it could not be loaded before', async () => {
  const { sceneData, resData } = stage.save;
  const build = async (objectId: string) => {
    const done = rooms.runUnlockObjectProcess(objectId);
    await stage.seconds(12);
    await done;
  };
  sceneData.gotoScene(ROOM_1_ID);
  sceneData.setStayRoomId(ROOM_1_ID);
  event.isPlayable = true;
  // Exactly enough for both pieces of furniture in the event's room, at 50 hearts each.
  resData.setResourceByType(ResourceType.Lover_star, 100);
  const nextRoom = `remote/-rooms/-room${ROOM_2_ID}/bg/room`;
  stage.makeUnavailable(nextRoom);
  // The third build finishes the first main room, but its successor cannot be loaded. The save
  // changes only after loading, so the player stays, and the event's room later leads back here.
  for (const objectId of ['a', 'b', 'c']) await build(objectId);
  await visit(EVENT);
  for (const objectId of ['9', '10']) await build(objectId);
  expect([SceneHelper.checkRoomCompleted(EVENT), rooms.roomId]).toEqual([true, ROOM_1_ID]);
  stage.prefab(nextRoom, roomOf(['d']));
  // Leaving the page and returning to it makes the game try the change to the next room again, now
  // that its prefab exists.
  rooms.resign();
  rooms.focus();
  await stage.seconds(8);
  expect([sceneData.currentRoomId, rooms.getView()?.getRoom()?.roomId]).toEqual([ROOM_2_ID, ROOM_2_ID]);
});

it.each([
  [false, ResourceType.Star, 2, 'y'],
  [true, ResourceType.Lover_star, 50, 'x'],
])('has other prices and rewards while its event is open (%s)', async (isOpen, currency, cost, reward) => {
  SceneHelper.setActivityRoomCanUnlock(EVENT);
  // The higher price applies only in the current room, so the visit has to come before the
  // purchase.
  await visit(EVENT);
  event.isPlayable = isOpen;
  const held = () => stage.save.resData.getResourceByType(currency);
  stage.save.resData.setResourceByType(currency, 60);
  expect([rooms.unlockRoomObject('9'), held()]).toEqual([true, 60 - cost]);
  expect(SceneHelper.getRoomRewardList(VipareaModel.getModelById(EVENT))).toEqual([reward]);
});

it('offers one piece of furniture at a time in its own build window', async () => {
  SceneHelper.setActivityRoomCanUnlock(EVENT);
  await visit(EVENT);
  stage.prefab('gameassets/-views/Activitybuildroom/prefab/activity_build_room_view', sheet);
  const dialog = stage.controller(ActivityBuildRoomViewController);
  const texts = () =>
    ['progress_label', 'exp_num'].map((name) => dialog.getView()?.getComponentWithName(name, Label)?.text);
  // With 1 star the price of 2 is not covered and the window has no button. With 2 stars the
  // button builds '9' and leaves 0. Both rounds start at "0/2", since the first one builds
  // nothing.
  for (const stars of [1, 2]) {
    stage.save.resData.setResourceByType(ResourceType.Star, stars);
    dialog.showView();
    await stage.seconds(1);
    expect(texts()).toEqual(['0/2', 'x5']);
    if (stars < 2) expect(() => stage.press(dialog, 'green_btn_node')).toThrow('No button');
    else stage.press(dialog, 'green_btn_node');
    dialog.hideView();
    await stage.seconds(9);
  }
  expect([stage.save.activitySceneData.allBuiltObjectIds, stage.stars, stage.isBlocked]).toEqual([['9'], 0, false]);
});

it('does not build if the currency has changed while the build window was open', async () => {
  SceneHelper.setActivityRoomCanUnlock(EVENT);
  await visit(EVENT);
  event.isPlayable = true;
  // Both currencies cover both prices, so a refused build cannot be due to a lack of stars or
  // hearts.
  for (const type of [ResourceType.Lover_star, ResourceType.Star]) stage.save.resData.setResourceByType(type, 60);
  stage.prefab('gameassets/-views/Activitybuildroom/prefab/activity_build_room_view', sheet);
  const dialog = stage.controller(ActivityBuildRoomViewController);
  const price = () => dialog.getView()?.getNodeWithName('green_btn_node')?.find('need_num')?.getComponent(Label)?.text;
  dialog.showView();
  await stage.seconds(1);
  expect(price()).toBe('50');
  // The event closes without a notification, so the window still offers the old price. The press
  // must then pay nothing and only correct the price to 2.
  event.isPlayable = false;
  stage.press(dialog, 'green_btn_node');
  expect([stage.save.activitySceneData.allBuiltObjectIds, stage.stars, price()]).toEqual([[], 60, '2']);
  event.isPlayable = true;
  dispatch(EventName.ACTIVITY_OPEN_STATUS_CHANGE);
  expect(price()).toBe('50');
});

it.each([
  ['leads to its room if something can be built there', ROOM_2_ID, true, 60, EVENT],
  ['leads to the main room if nothing can be built', EVENT, true, 0, ROOM_2_ID],
  ['stays in the same room without the event', EVENT, false, 60, EVENT],
])('a player who comes from the board to build: %s', async (_what, from, isOpen, hearts, room) => {
  SceneHelper.setActivityRoomCanUnlock(EVENT);
  if (from === EVENT) await visit(EVENT);
  event.isPlayable = isOpen;
  stage.save.resData.setResourceByType(ResourceType.Lover_star, hearts);
  // The keys name the window, not the currency that is paid: in the last case the window of the
  // event's room opens although the event is closed.
  const dialogs = {
    stars: stage.controller(BuildRoomViewController),
    hearts: stage.controller(ActivityBuildRoomViewController),
  };
  for (const [price, dialog] of Object.entries(dialogs)) {
    vi.spyOn(dialog, 'showView').mockImplementation(() => void seen.push(`build for ${price}`));
  }
  vi.spyOn(rooms, 'onRoomChange').mockImplementation(() => {});
  const done = rooms.showBuildView();
  await stage.seconds(2);
  await done;
  expect([rooms.roomId, seen.at(-1)]).toEqual([room, room === EVENT ? 'build for hearts' : 'build for stars']);
});
