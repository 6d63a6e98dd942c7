/*
 * Checks how building progress is displayed in the build window, on the room page and on the order
 * bar. Before each test the tables get one room with ten objects and three rewards, and a new
 * stage is entered. The tests then write builds straight into the save, open or bind a view, and
 * compare the resulting nodes, labels or calls.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { LockAreaModel, PropsModel, SceneModel, VipareaModel } from '#config/generated/models';
import item from '#content/prefabs/gameassets/-views/buildroom/build_room_item';
import sheet from '#content/prefabs/gameassets/-views/buildroom/build_room_view';
import main from '#content/prefabs/gameassets/-views/main/main_view';
import { viewParts } from '#content/prefabs/kit/view';
import { fillTable } from '#data/testing/testTables';

import type { Prefab } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { node, part } from '#engine/prefab/builder';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { PropType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { JumpAnimation } from '#framework/widgets/JumpAnimation';
import type { SideCell } from '#tasks/bar/SideCell';
import { RoomConfigController } from '../config/RoomConfigController';
import { SceneHelper } from '../config/SceneHelper';
import { ROOM_1_ID, RoomStage } from '../testing/RoomStage';
import { ActivityRoomProgressView } from './ActivityRoomProgressView';
import { BuildRewardItem } from './BuildRewardItem';
import { BuildRoomViewController } from './BuildRoomViewController';
import { MagicView } from './MagicView';
import './BuildRoomView';

let stage: RoomStage;
let dialog: BuildRoomViewController;

beforeEach(async () => {
  stage = new RoomStage();
  // Numbers of built objects at which the rewards x, y and z are due, given as strings.
  const steps = ['3', '6', '10'];
  fillTable(LockAreaModel, [
    { id: ROOM_1_ID, exunlockArea: '0', unlockprogress: steps, unlockreward: ['x', 'y', 'z'] },
  ]);
  // No row has an `unlockType`, so each object is a line of its own with a single stage. The
  // numeric `belongArea` matches the room because the parser converts it to a string.
  const objects = Array.from({ length: 10 }, (_, i) => ({ id: `o${i}`, belongArea: Number(ROOM_1_ID) }));
  fillTable(SceneModel, objects);
  // Must follow the two tables above, because the parser groups the objects by room during this
  // call.
  RoomConfigController.warmUp();
  stage.prefab('gameassets/-views/buildroom/build_room_item', item);
  stage.prefab('gameassets/-views/buildroom/build_room_view', sheet);
  dialog = stage.controller(BuildRoomViewController);
  // No stars are needed, since the tests mark objects as built without paying.
  await stage.enter(0);
});

afterEach(() => engine.reset());

it('shows the remaining rewards at their positions on the progress bar', async () => {
  // Builds from `o0` on in each call, and the save keeps earlier builds. The counts passed in one
  // test must therefore rise, as in 0, 3, 10.
  const boxes = async (built: number) => {
    for (let i = 0; i < built; i++) stage.save.sceneData.buildObject(`o${i}`);
    dialog.showView();
    await stage.seconds(1);
    const view = dialog.getView();
    const width = view?.getComponentWithName('progressBar', ProgressBar)?.node.width ?? 0;
    // Positions are percentages of the bar's width, which keeps the expected values independent of
    // its size in the prefab.
    const places = view?.getNodeWithName('reward_box_node')?.children.map(({ name, x, y }) => {
      return [name, Math.round((x / width) * 100), y];
    });
    dialog.hideView();
    await stage.seconds(1);
    return places;
  };
  // The rewards are due at 30, 60 and 100 percent of ten objects, and each box is expected 5
  // points to the left of that.
  expect(await boxes(0)).toEqual([
    ['box_1', 25, -80],
    ['box_2', 55, -35],
    ['box_3', 95, -80],
  ]);
  // With three built, the first reward is gone. Names and heights follow the place among the
  // remaining boxes, so the one at 55 is now `box_1` at -80.
  expect(await boxes(3)).toEqual([
    ['box_1', 55, -80],
    ['box_2', 95, -35],
  ]);
  expect(await boxes(10)).toEqual([]);
});

it('updates the reward boxes only if the rewards have changed', async () => {
  // This spy only records calls, and the real method still runs.
  const shown = vi.spyOn(BuildRewardItem.prototype, 'setData');
  const pays = vi.spyOn(SceneHelper, 'getRoomRewardList');
  // The last two lists are equal but separate arrays, so the third opening passes only if contents
  // are compared, not references.
  for (const rewards of [
    ['x', 'y', 'z'],
    ['a', 'b', 'c'],
    ['a', 'b', 'c'],
  ]) {
    pays.mockReturnValue(rewards);
    dialog.showView();
    await stage.seconds(1);
    dialog.hideView();
    await stage.seconds(1);
  }
  // Three calls for each of the first two openings and none for the third.
  expect(shown.mock.calls.map(([reward]) => reward).join('')).toBe('xyzabc');
  // The fixed reward list would otherwise stay in place for the tests that follow.
  vi.restoreAllMocks();
});

// One built object counts towards step 3, and four count towards step 6. With six, both steps are
// reached and the first step and reward are expected again.
it.each([
  [1, '1/3', 'x5'],
  [4, '4/6', 'x30'],
  [6, '6/3', 'x5'],
])('shows the next reward of an event room on the room page: %i built, progress %s', async (built, steps, amount) => {
  // The first reward list is empty, so the amounts 5 and 30 can only come from `unlockreward2`.
  const rewards = { unlockreward: [], unlockreward2: ['first', 'second'] };
  fillTable(VipareaModel, [{ id: 'event', exunlockArea: ROOM_1_ID, unlockprogress: ['3', '6'], ...rewards }]);
  const diamonds = { itemtype1: PropType.RESOURCE, item1: String(ResourceType.Diamond) };
  fillTable(PropsModel, [
    { id: 'first', ...diamonds, itemnum1: 5 },
    { id: 'second', ...diamonds, itemnum1: 30 },
  ]);
  stage.save.sceneData.setStayRoomId('event');
  // Builds in an event room are kept in `activitySceneData`, apart from those of main rooms.
  for (let i = 0; i < built; i++) stage.save.activitySceneData.buildObject(`o${i}`);
  stage.prefab('main', main);
  const screen = instantiate((await stage.entry.getManager(AssetsManager)?.loadPrefabAsync('main')) as Prefab);
  const view = new ActivityRoomProgressView();
  view.bindNode(screen.find('room_progress') as Node);
  view.refresh();
  const texts = ['progress_label', 'reward_count'].map((name) => view.getComponentWithName(name, Label)?.text);
  expect(texts).toEqual([steps, amount]);
});

it('stops the animation of the button on the order bar while an order is ready', async () => {
  const icon = node('icon_build', {}, [part(JumpAnimation)]);
  stage.prefab('button', node('magic_view', {}, viewParts([icon]), [icon]));
  const view = new MagicView();
  view.bindNode(instantiate((await stage.entry.getManager(AssetsManager)?.loadPrefabAsync('button')) as Prefab));
  // Typed as the bar's cell, so that the calls below go through that interface, where pausing is
  // optional.
  const cell: SideCell = view;
  const isJumping = () => view.getComponentWithName('icon_build', JumpAnimation)?.isPlaying;
  const seen = [isJumping()];
  for (const isReady of [true, false]) {
    cell.setAnimationPaused?.(isReady);
    seen.push(isJumping());
  }
  // Jumping at first, stopped while an order is ready, and jumping again afterwards.
  expect(seen).toEqual([true, false, true]);
});
