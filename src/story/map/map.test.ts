/*
 * Runs the real map controller on a simulated stage and checks what the player would see after
 * drags, delays and finished rooms. Before each test the setup fills the config tables, registers
 * the prefabs and saves a player who stands in the second room. The tests then open the map, let
 * simulated time pass and read the state from the nodes of the view, through small helpers that
 * return undefined or an empty list if something does not exist. The waiting times matter, because
 * several tests look at states in the middle of an animation.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { canOpenWindowNow } from '#board/registry/automaticWindows';
import { ChapterModel, LockAreaModel, SceneModel, VipareaModel } from '#config/generated/models';
import item from '#content/prefabs/remote/-views/roomroadmap/chapter_item';
import map from '#content/prefabs/remote/-views/roomroadmap/chapter_map_view';
import cell from '#content/prefabs/remote/-views/roomroadmap/road_map_cell';
import list from '#content/prefabs/remote/-views/roomroadmap/room_road_map_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillTable } from '#data/testing/testTables';
import { SpriteAtlas } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { opacityOf } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import { blankFrame } from '#hosts/headless/Stage';
import { SceneHelper } from '#rooms/config/SceneHelper';
import { ROOM_1_ID, ROOM_2_ID, RoomStage } from '#rooms/testing/RoomStage';
import { EnActivityType } from '#schema/pb';
import { ChapterMapViewController } from './ChapterMapViewController';
import './ChapterMapView';

const THREE = '1060003';
const folder = 'remote/-views/roomroadmap/';
let stage: RoomStage;
let controller: ChapterMapViewController;

beforeEach(() => {
  stage = new RoomStage();
  // The rooms form a chain in which each one opens after the one before it, so finishing room 2
  // opens room 3.
  fillTable(LockAreaModel, [
    { id: ROOM_1_ID, exunlockArea: '0', areaName: 'room_1' },
    { id: ROOM_2_ID, exunlockArea: ROOM_1_ID, areaName: 'room_2' },
    { id: THREE, exunlockArea: ROOM_2_ID, areaName: 'room_3' },
  ]);
  fillTable(SceneModel, [
    { id: 'd', belongArea: 1060002 },
    { id: 'e', belongArea: 1060003 },
  ]);
  // The third chapter is empty on purpose. Index 1 is therefore the last chapter that the map can
  // show, which the test of the hint relies on.
  fillTable(ChapterModel, [
    { id: '1', belongArea: [ROOM_1_ID, ROOM_2_ID] },
    { id: '2', belongArea: [THREE] },
    { id: '3', belongArea: [] },
  ]);
  // Each prefab must be added after the prefabs that it contains.
  const templates = { road_map_cell: cell, room_road_map_view: list, chapter_item: item, chapter_map_view: map };
  // Object.entries keeps the order in which these names are written above, so that order is also
  // the order of registration.
  for (const [name, draft] of Object.entries(templates)) stage.prefab(folder + name, draft);
  controller = stage.controller(ChapterMapViewController);
  const rooms = PlayerManager.instance?.userData.sceneData;
  // Room 2 becomes the current room with 'd' built in it. The test of the finished room starts
  // from here and expects the first chapter to go from 1/2 to 2/2.
  rooms?.gotoScene(ROOM_2_ID);
  rooms?.setStayRoomId(ROOM_2_ID);
  rooms?.buildObject('d');
});

afterEach(() => {
  // The engine is one shared object and the spies sit on prototypes, so without both resets one
  // test would change the next.
  engine.reset();
  vi.restoreAllMocks();
});

/**
 * A chapter counts as shown if the view has a list for its index. With the map closed the result
 * is empty.
 */
const chapterShown = () => [0, 1, 2].filter((index) => controller.getView()?.listOf(index));
/**
 * Searches the two chapters that have rooms. The result is undefined if the room has no row at the
 * moment, for example because its chapter is not shown.
 */
const roomCard = (id: string) => [0, 1].flatMap((i) => controller.getView()?.listOf(i)?.getRoomCell(id) ?? [])[0];
const speedOf = (chapter: number) =>
  engine.root.find('item_layout')?.find(`chapter${chapter}`)?.find('progress_label')?.getComponent(Label)?.text;

/**
 * Drags one finger in three steps with a frame after each, so that the view can follow the
 * movement. From x 600 to 300 the moves are at 540, 420 and 300. The second at the end leaves time
 * for a change of chapter to finish.
 */
async function swipe(from: Point, to: Point): Promise<void> {
  const finger = (location: Point) => ({ id: 1, location, screen: location });
  engine.touches.start(finger(from));
  for (const part of [0.2, 0.6, 1]) {
    const place = { x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part };
    engine.touches.move(finger(place));
    await stage.frames();
  }
  engine.touches.end(finger(to));
  await stage.seconds(1);
}

// The cases enclose the rules for a drag: 300 to the left with 20 of vertical drift changes the
// chapter, 40 to the left does not, and 70 to the left with 300 of vertical movement counts as
// scrolling the list.
it.each([
  ['changes to the next chapter', { x: 600, y: 600 }, { x: 300, y: 620 }, [1]],
  ['keeps the chapter if it is vertical', { x: 400, y: 600 }, { x: 330, y: 900 }, [0]],
  ['keeps the chapter if it is too short', { x: 400, y: 600 }, { x: 360, y: 600 }, [0]],
  ['keeps the first chapter if there is none before it', { x: 300, y: 600 }, { x: 600, y: 600 }, [0]],
])('a drag %s', async (_what, from, to, shown) => {
  controller.showView();
  await stage.seconds(2);
  await swipe(from, to);
  expect(chapterShown()).toEqual(shown);
});

it('shows a loading icon while the picture of a room is loading', async () => {
  let bring = (_pictures: SpriteAtlas): void => {};
  // The promise runs its callback immediately, so `bring` is the real resolve function from here
  // on and the test decides when the picture arrives.
  vi.spyOn(AssetsManager.prototype, 'loadAtlasAsync').mockReturnValue(new Promise((come) => (bring = come)));
  const shown = () =>
    (['loading', 'thumbnail'] as const).filter((name) => {
      const node = roomCard(ROOM_2_ID)?.getNodeWithName(name);
      // An active node with opacity 0 is invisible to the player, so both conditions are needed.
      return node?.active && opacityOf(node).opacity > 0;
    });
  controller.showView();
  await stage.seconds(0.2);
  // The loading icon appears a moment later, so that it does not flicker if the picture is loaded quickly.
  expect(shown()).toEqual([]);
  await stage.seconds(2);
  expect(shown()).toEqual(['loading']);
  // The atlas holds a frame under the id of the room, which lets the card find its picture.
  bring(new SpriteAtlas('rooms', new Map([[ROOM_2_ID, blankFrame(ROOM_2_ID)]])));
  await stage.frames(2);
  expect(shown()).toEqual(['thumbnail']);
});

it('prevents automatic windows while the map is open', async () => {
  // The value before opening shows that windows are allowed at first, so the later false comes
  // from the open map.
  const before = canOpenWindowNow();
  controller.showView();
  await stage.seconds(2);
  const meanwhile = canOpenWindowNow();
  controller.hideView();
  await stage.seconds(2);
  expect([before, meanwhile, canOpenWindowNow()]).toEqual([true, false, true]);
});

it('shows a hint after the last chapter', async () => {
  const tip = vi.spyOn(TipsManager.prototype, 'show');
  controller.showView();
  await stage.seconds(2);
  // The first drag goes to the second chapter. The second drag finds no further chapter with
  // rooms, so the map stays there and shows the hint.
  for (let i = 0; i < 2; i++) await swipe({ x: 600, y: 600 }, { x: 300, y: 600 });
  expect([chapterShown(), tip.mock.lastCall?.[0]]).toEqual([[1], 'area_dont_have']);
});

it('marks a finished room and opens the first room of the next chapter', async () => {
  const info = { currentRoomId: ROOM_2_ID, nextRoomId: THREE, currentChapterId: '1', nextChapterId: '2' };
  const told = { ...info, sceneNextRoomId: THREE, passUnlockAnim: false, hasStory: false };
  const ended = vi.fn();
  // Not awaited, because the test has to look at the cards while the animation is running. `ended`
  // records that the whole sequence has finished, and that it did so once.
  void controller.preload().then(() => controller.playRoomUnlockAnimation(told).then(ended));
  await stage.seconds(0.3);
  const isOpen = (id: string) => roomCard(id)?.getNodeWithName('locked')?.active === false;
  const isMarked = () => roomCard(ROOM_2_ID)?.getNodeWithName('done')?.active;
  // This is the state before the mark appears. The room is already finished in the save, but the
  // chapter still counts only 1 of 2 rooms.
  expect([isMarked(), speedOf(0)]).toEqual([false, '1/2']);
  await stage.seconds(1);
  expect([isMarked(), speedOf(0)]).toEqual([true, '2/2']);
  await stage.seconds(3);
  // After about four seconds in total the map has moved on to the second chapter and room 3 is no
  // longer locked.
  expect([chapterShown(), isOpen(THREE), ended.mock.calls.length]).toEqual([[1], true, 1]);
});

it('shows number, name and progress above the opening animation', async () => {
  controller.showView();
  await stage.seconds(2);
  // A missing node gives -1. The first check below therefore proves that the animation node
  // exists, and the second fails if the plate or the progress is missing.
  const place = (name: 'unlock_spine' | 'plate' | 'progress') =>
    roomCard(ROOM_2_ID)?.getNodeWithName(name)?.siblingIndex ?? -1;
  expect(place('unlock_spine')).toBeGreaterThanOrEqual(0);
  expect(Math.min(place('plate'), place('progress'))).toBeGreaterThan(place('unlock_spine'));
});

it('opens an event room in the chapter that is visible first', async () => {
  // The event room belongs to the chapter of the current room, so its card is visible without a
  // drag.
  fillTable(VipareaModel, [{ id: '1069002', exunlockArea: ROOM_1_ID, linkchapter: '1' }]);
  const isWaiting = () => SceneHelper.canUnlockActivityRoom('1069002');
  expect(isWaiting()).toBe(true);
  controller.showView();
  await stage.seconds(5);
  expect(isWaiting()).toBe(false);
});

/** Test double of the event whose room is in the second chapter. */
@registerClass('ChapterActivityController')
class Lover extends BaseController {
  /**
   * Only 1069002 belongs to this event. The other event room in the test below must therefore not
   * show a time.
   */
  readonly isPlayable = true;
  readonly activityRoomId = '1069002';
  isActivityOpenRoom = (roomId: string) => roomId === this.activityRoomId;
}

it('shows the remaining time only for the room of the current event', async () => {
  // Both event rooms open after room 1, so they differ only in their chapter and in whether the
  // current event claims them.
  fillTable(VipareaModel, [
    { id: '1069001', exunlockArea: ROOM_1_ID, linkchapter: '1' },
    { id: '1069002', exunlockArea: ROOM_1_ID, linkchapter: '2' },
  ]);
  // The event began 60 before the current time and ends 86,400 after it, so it is running during
  // the whole test.
  const [startTime, endTime] = [TickManager.timestamp - 60, TickManager.timestamp + 86_400];
  const windows = { startTime, endTime, startShowTime: startTime, endShowTime: endTime };
  ActivityManager.data = [{ activityId: '1', type: EnActivityType.ACTIVITY_TYPE_LOVER, ...windows }];
  stage.entry.addManager(ActivityManager).onInit();
  stage.controller(Lover);
  const countsDown = (id: string) => roomCard(id)?.getNodeWithName('time')?.active;
  controller.showView();
  await stage.seconds(4);
  // Must be read before the drag, while the first chapter still has its rows. The expected false,
  // rather than undefined, also proves that the card exists.
  const before = countsDown('1069001');
  await swipe({ x: 600, y: 600 }, { x: 300, y: 600 });
  await stage.seconds(3);
  expect([before, countsDown('1069002')]).toEqual([false, true]);
});
