/*
 * Runs the room page on a `RoomStage` and checks which prices and speaking characters are visible,
 * where the prices stand and what a tap on one builds. Tests that need a room of their own
 * register its prefab before `stage.enter`. They then change the save data or send events, let
 * frames or seconds of the stage pass where the page needs time, and read the nodes in the layers
 * `btns` and `think`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { moduleChanged } from '#common/tabs/moduleChanged';
import { SceneModel } from '#config/generated/models';
import { fillTable } from '#data/testing/testTables';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { node, part } from '#engine/prefab/builder';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { EventName, GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { dispatch } from '#framework/hooks/EventManager';
import { TipsManager } from '#framework/views/TipsManager';
import { FitScreen } from '#framework/widgets/FitScreen';
import { BuildRoomViewController } from '../build/BuildRoomViewController';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomMultipleObjectBuilder } from '../parts/RoomMultipleObjectBuilder';
import { RoomObjectParent } from '../parts/RoomObjectParent';
import { RoomObjectThink } from '../parts/RoomObjectThink';
import { ROOM_1_ID, ROOM_2_ID, RoomStage, roomOf } from '../testing/RoomStage';

/**
 * The last test repeats the height 1334 to measure from the top, so both have to change together.
 */
const size = [750, 1334] as const;
const thought = (fields: object) =>
  node('speaker', { size: [150, 200] }, [part(RoomObjectThink, { labelKeys: ['x'], ...fields })]);
/**
 * Each array in `spots` holds the ids that are built one after another at one place, so a room
 * shows at most one price per array. Each entry of `thoughts` becomes a separate character.
 */
const house = (spots: readonly (readonly string[])[], ...thoughts: readonly object[]) =>
  node(
    'room',
    { size },
    [],
    [node('scene', { size }, [part(FitScreen)], [roomOf(...spots), ...thoughts.map(thought)])],
  );

let stage: RoomStage;

beforeEach(() => {
  stage = new RoomStage();
});

afterEach(() => engine.reset());

/** Returns the numbers of visible prices and of characters that can speak. */
const taps = () => {
  const count = (name: string) => {
    const layer = stage.roomPage.getView()?.getNodeWithName(name);
    // Uses `activeInHierarchy`, so that nodes in a hidden layer count as hidden too. Without a
    // view or layer the result is undefined, which does not pass for an expected 0.
    return layer?.children.filter(({ activeInHierarchy }) => activeInHierarchy).length;
  };
  return { prices: count('btns'), speakers: count('think') };
};

it('shows only the prices and speaking characters that belong to the current progress', async () => {
  // The four characters can speak at different times: always, after "a" is built, before "a" is built, and between the
  // builds of "a" and "b".
  stage.prefab(
    `remote/-rooms/-room${ROOM_1_ID}/bg/room`,
    house(
      [['a', 'b'], ['c']],
      {},
      { appearNode: 'a' },
      { disappearNode: 'a' },
      { appearNode: 'a', disappearNode: 'b' },
    ),
  );
  stage.prefab(`remote/-rooms/-room${ROOM_2_ID}/bg/room`, house([['d']], {}));
  await stage.enter(20);
  // The prices are for "a" and "c", because "b" has to wait for "a". The first and the third
  // character speak.
  expect(taps()).toEqual({ prices: 2, speakers: 2 });
  // After "a", the price of "b" appears beside that of "c", and the first, second and fourth
  // character speak. After "b", only the price of "c" is left, and the fourth character is silent
  // again.
  for (const [objectId, speakers] of [
    ['a', 3],
    ['b', 2],
  ] as const) {
    // Changes only the save data, so the counts below depend on what the page works out when it
    // shows the buttons and characters again.
    stage.save.sceneData.buildObject(objectId);
    stage.roomPage.hideAllShortcutButtons();
    stage.roomPage.hideAllThinkViews();
    expect(taps()).toEqual({ prices: 0, speakers: 0 });
    stage.roomPage.showAllShortcutButtons();
    stage.roomPage.showAllThinkViews();
    expect(taps()).toEqual({ prices: objectId === 'a' ? 2 : 1, speakers });
  }
  stage.save.sceneData.gotoScene(ROOM_2_ID);
  await stage.roomPage.tryChangeRoom(ROOM_2_ID);
  await stage.frames(3);
  // Only the characters are shown by hand here. The price of "d" has to be visible from the change
  // of room alone.
  stage.roomPage.showAllThinkViews();
  expect(taps()).toEqual({ prices: 1, speakers: 1 });
});

it('keeps the prices of the main room while the player is in a cup', async () => {
  stage.prefab(`remote/-rooms/-room${ROOM_1_ID}/bg/room`, house([['a', 'b'], ['c']]));
  await stage.enter(20);
  for (const objectId of ['a', 'b']) stage.save.sceneData.buildObject(objectId);
  dispatch(EventName.UNLOCK_NEW_ROOM_OBJECT, 'b');
  expect(taps().prices).toBe(1);
  // Until the module changes back, the events belong to the cup. Neither of them may change the
  // one price that is left in the main room, which is that of "c".
  moduleChanged.emit(GameModule.Cup);
  dispatch(EventName.UP_RES, { resourceType: ResourceType.CupStar, addValue: 2 });
  dispatch(EventName.UNLOCK_NEW_ROOM_OBJECT, 'piece of the cup');
  moduleChanged.emit(GameModule.Main);
  expect(taps().prices).toBe(1);
});

it.each([
  [
    ['a', 'b'],
    ['a', 'b'],
  ],
  // Empty, because this part of the room contains only stage "a", but not stage "b" of the same furniture.
  [['a'], []],
])('a component for %j offers %j', async (objectIds, line) => {
  // `unlockType` makes "b" follow "a", so the two rows form one line of stages.
  fillTable(SceneModel, [
    { id: 'a', belongArea: Number(ROOM_1_ID) },
    { id: 'b', belongArea: Number(ROOM_1_ID), unlockType: 'a' },
  ]);
  RoomConfigController.warmUp();
  await stage.enter(20);
  const spot = new Node('spot').addComponent(RoomMultipleObjectBuilder);
  spot.objectIds = objectIds;
  const rows = stage.roomPage.getView()?.objectBuildConfigLineWithObjectIds(spot);
  // Without a view, `rows` would be undefined and not equal to an empty line, so the second case
  // can't pass by accident.
  expect(rows?.map(({ id }) => id)).toEqual(line);
});

/** Test double of the controller of the settings window. */
@registerClass('SettingViewController')
class Settings extends BaseController {
  isCloseQuickUpgrade = false;
}

it.each([
  ['builds after a tap', 20, false, ['a'], ''],
  ['shows a hint if the player has too few stars', 2, false, [], 'tip_nostar'],
  ['is hidden if the setting is off', 20, true, [], ''],
])('a price in the room: %s', async (_what, stars, isOff, built, tip) => {
  stage.controller(BuildRoomViewController);
  stage.controller(Settings).isCloseQuickUpgrade = isOff;
  await stage.enter(stars);
  const tips = vi.spyOn(TipsManager.prototype, 'show');
  // A price that is switched off stays in the layer with a scale of 0, so its presence alone would
  // not show the difference.
  const scale = stage.roomPage.getView()?.getNodeWithName('btns')?.children[0]?.scaleX;
  expect(scale).toBe(isOff ? 0 : 1);
  if (!isOff) stage.press(stage.roomPage, 'btn');
  await stage.seconds(8);
  expect([stage.builtObjectIds, tips.mock.lastCall?.[0] ?? '']).toEqual([built, tip]);
  // A stage costs 3 stars: 20 become 17 after the build, while 2 are too few and stay 2.
  expect(stage.stars).toBe(stars - built.length * 3);
  tips.mockRestore();
});

it('shows the price and the build animation at the position of the next stage', async () => {
  const places = (name: string) => [-200, 200].map((x, i) => node(`${name}${i + 1}`, { at: [x, 0] }));
  const [middles, prices] = [places('middle'), places('price')];
  // The entries of `middles` and `prices` match `objectIds` by index: "a" is at -200 and "b" at
  // 200.
  const parent = part(RoomObjectParent, { objectIds: ['a', 'b'], spinePath: 'spot0', middles, prices });
  const spot = node('spot0', {}, [part(Skeleton), parent], [...middles, ...prices]);
  stage.prefab(`remote/-rooms/-room${ROOM_1_ID}/bg/room`, node('room', { size }, [], [spot]));
  await stage.enter(20);
  const view = stage.roomPage.getView();
  const middle = view?.getRoom()?.boundNode.worldPosition.x ?? 0;
  const price = () => view?.getNodeWithName('btns')?.children.find((each) => each.active)?.worldPosition.x;
  for (const [objectId, x, next] of [
    ['a', -200, 200],
    ['b', 200, undefined],
  ] as const) {
    expect(price()).toBe(middle + x);
    void stage.roomPage.runUnlockObjectProcess(objectId);
    await stage.seconds(8);
    expect(view?.getRoomObjectAnchorPosition(objectId).x).toBe(middle + x);
    // After "b" there is no next stage and no active price, so both sides are undefined.
    expect(price()).toBe(next && middle + next);
  }
});

it('keeps a price below the sign with the name of the room', async () => {
  // Half the height is 667, so y = 640 puts the lamp close to the upper edge, and its price has to
  // be kept lower.
  const lamp = node('spot0', { at: [0, 640] }, [part(Skeleton), part(RoomObjectParent, { objectIds: ['a', 'b'] })]);
  const scene = node('scene', { size }, [part(FitScreen)], [lamp]);
  stage.prefab(`remote/-rooms/-room${ROOM_1_ID}/bg/room`, node('room', { size }, [], [scene]));
  await stage.enter(20);
  const readTop = () => 1334 - (stage.roomPage.getView()?.getNodeWithName('btns')?.children[0]?.worldPosition.y ?? 0);
  expect(readTop()).toBe(225);
  const { host } = stage;
  // A larger inset at the top moves the limit down by the same amount: 225 + 116 = 341.
  host.screen = { ...host.screen, insets: { ...host.screen.insets, top: 116 } };
  host.events.emit('resize');
  await stage.frames(2);
  expect(readTop()).toBe(225 + 116);
});
