import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ChapterModel, LockAreaModel, PropsModel, SceneModel, VipareaModel } from '#config/generated/models';
import levelUp from '#content/prefabs/gameassets/-views/uplevel/up_level_view';
import roomView from '#content/prefabs/gameassets/room/room_view';
import shortcut from '#content/prefabs/gameassets/roomshared-2/prefabs/build_shortcut_button';
import burst from '#content/prefabs/gameassets/roomshared-2/prefabs/room_object_complete_animation';
import thought from '#content/prefabs/gameassets/roomshared-2/prefabs/room_think_view';
import buildAnimation from '#content/prefabs/remote/-roombuildanim/normal/build_animation';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testTables';
import { engine } from '#engine/Engine';
import { node, part } from '#engine/prefab/builder';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BaseController } from '#framework/BaseController';
import { ViewLayer } from '#framework/FrameworkDefine';
import { GameModule } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { ViewManager } from '#framework/views/ViewManager';
import { ViewOptions } from '#framework/views/ViewOptions';
import { Stage } from '#hosts/headless/Stage';
import { RoomConfigController } from './config/RoomConfigController';
import { SceneHelper } from './config/SceneHelper';
import { RoomObjectParent } from './parts/RoomObjectParent';
import { RoomResourceLoader } from './RoomResourceLoader';
import { RoomViewController } from './RoomViewController';
import './view/RoomView';

const ONE = '1060001';
const TWO = '1060002';
const path = (room: string) => `remote/-rooms/-room${room}/bg/room`;
const roomOf = (...spots: (readonly string[])[]) =>
  node(
    'room',
    {},
    [],
    spots.map((objectIds, i) => node(`spot${i}`, {}, [part(RoomObjectParent, { objectIds, spinePath: `spot${i}` })])),
  );

let stage: Stage;
let rooms: RoomViewController;
let answer: boolean | undefined;

/** The game's question, answered as the test wishes; undefined leaves it open. */
@registerClass('CommonViewController')
class Question extends BaseController {
  asked = 0;
  onInit(): void {}
  onDestroy(): void {}
  onGameStart(): void {}
  getView = () => ({ isActive: () => answer === undefined });
  showTip(_text: string, retry: () => void, giveUp: () => void): void {
    this.asked++;
    if (answer !== undefined) (answer ? retry : giveUp)();
  }
}

const save = () => {
  const data = PlayerManager.instance?.userData;
  if (!data) throw new Error('There is no save.');
  return data;
};
const stars = () => save().resData.getResourceByType(ResourceType.Star);
const built = () => save().sceneData.allBuiltObjectIds;
/** Something takes every touch of the screen. */
const isBlocked = () =>
  stage.entry
    .viewContainerForLayer(ViewLayer.Top)
    .children.some((child) => child.name === 'mask' && child.activeInHierarchy);

beforeEach(async () => {
  stage = new Stage();
  fillSaveTables();
  fillTable(LockAreaModel, [
    { id: ONE, exunlockArea: '0', unlockprogress: ['2'], unlockreward: ['10001'] },
    { id: TWO, exunlockArea: ONE },
  ]);
  fillTable(SceneModel, [
    { id: 'a', belongArea: 1060001, unlockMagicnum: 3, xpreward: 1 },
    { id: 'b', belongArea: 1060001, unlockMagicnum: 4, xpreward: 1, unlockType: 'a' },
    { id: 'c', belongArea: 1060001, unlockMagicnum: 5, unlockType: 'lost' },
    { id: 'd', belongArea: 1060002, unlockMagicnum: 2 },
  ]);
  fillTable(ChapterModel, [{ id: '1', belongArea: [ONE, TWO] }]);
  fillTable(PropsModel, []);
  stage.prefab('gameassets/roomshared-2/prefabs/build_shortcut_button', shortcut);
  stage.prefab('gameassets/roomshared-2/prefabs/room_think_view', thought);
  stage.prefab('gameassets/roomshared-2/prefabs/room_object_complete_animation', burst);
  stage.prefab('remote/-roombuildanim/normal/build_animation', buildAnimation);
  stage.prefab('gameassets/room/room_view', roomView);
  stage.prefab(path(ONE), roomOf(['a', 'b']));
  stage.prefab(path(TWO), roomOf(['d']));
  stage.entry.addManager(PlayerManager);
  RoomConfigController.warmUp();
  answer = undefined;
  stage.entry.addController(Question);
  rooms = stage.entry.addController(RoomViewController);
  const views = stage.entry.getManager(ViewManager);
  if (!views) throw new Error('The stage has no views.');
  rooms.gm_init(views);
  // As start-up shows the first view.
  rooms.vm_init();
  const view = rooms.getView();
  const template = await views.preloadViewController(rooms);
  const root = instantiate(template);
  view?.vm_init(root);
  rooms.isViewVisible = true;
  stage.entry.viewContainerForLayer(ViewLayer.Root).addChild(root);
  rooms.vm_onViewShow(undefined);
  await stage.seconds(0.2);
  save().resData.setResourceByType(ResourceType.Star, 20);
});

afterEach(() => {
  for (const room of [ONE, TWO]) RoomResourceLoader.releaseRoomLoader(room);
  engine.reset();
});

describe('the tables of rooms', () => {
  it('chains what needs one another, and leaves out what can never be built', () => {
    const lines = RoomConfigController.roomObjectBuildLines(GameModule.Main, ONE);
    expect(lines.map((line) => line.map(({ id }) => id))).toEqual([['a', 'b']]);
  });

  it('compares rooms as numbers, and knows what can be built next', () => {
    fillTable(VipareaModel, []);
    save().sceneData.gotoScene(TWO);
    expect([ONE, TWO, '1060003'].map((id) => SceneHelper.checkRoomCompleted(id))).toEqual([true, false, false]);
    expect([ONE, TWO, '1060003'].map((id) => SceneHelper.isRoomUnlocked(id))).toEqual([true, true, false]);
    save().sceneData.gotoScene(ONE);
    expect(rooms.nextCanBuildRoomObjectIds()).toEqual(['a']);
    save().resData.setResourceByType(ResourceType.Star, 2);
    expect(SceneHelper.checkMainRoomCanBuild()).toBe(false);
  });
});

describe('building', () => {
  it('pays and records in one step, so that no reload falls between', async () => {
    const prices = new Map([
      ['a', 3],
      ['b', 4],
    ]);
    const worth = () => stars() + built().reduce((sum, id) => sum + (prices.get(id) ?? 0), 0);
    const done = rooms.runUnlockObjectProcess('a', '10001');
    const again = rooms.runUnlockObjectProcess('b');
    let blocked = false;
    for (let frame = 0; frame < 300; frame++) {
      expect(worth()).toBe(20);
      await stage.frames();
      blocked ||= isBlocked();
    }
    expect(blocked).toBe(true);
    await Promise.all([done, again]);
    expect(built()).toEqual(['a']);
    expect(save().resData.getResourceByType(ResourceType.Exp)).toBe(1);
    expect(save().unclaimedData.unclaimedItemData.datas).toMatchObject([{ itemId: '10001', count: 1 }]);
    expect([rooms.isInRoomBuildProgress, isBlocked()]).toEqual([false, false]);
  });

  it.each([
    ['somebody who never ends', () => new Promise<void>(() => {}), 12],
    ['somebody who fails', () => Promise.reject(new Error('lost')), 4],
  ])('is not held up by %s', async (_who, sideEffect, seconds) => {
    const done = rooms.runUnlockObjectProcess('a', null, sideEffect());
    await stage.seconds(seconds);
    await done;
    expect([built(), stars(), isBlocked()]).toEqual([['a'], 17, false]);
  });

  it('keeps what was paid for when its figure is missing, and gives the screen back', async () => {
    const reset = vi.spyOn(rooms, 'resetGameUI');
    const lost = vi.spyOn(rooms, 'playBuildObjectAnimationWithId').mockRejectedValue(new Error('no figure'));
    const done = expect(rooms.runUnlockObjectProcess('a')).rejects.toThrow('no figure');
    await stage.seconds(4);
    await done;
    expect(lost).toHaveBeenCalled();
    expect([built(), stars(), isBlocked(), rooms.isInRoomBuildProgress]).toEqual([['a'], 17, false, false]);
    expect(reset).toHaveBeenCalled();
  });

  it('changes nothing without the stars, or for an object of another room', async () => {
    save().resData.setResourceByType(ResourceType.Star, 2);
    await rooms.runUnlockObjectProcess('a');
    await expect(rooms.runUnlockObjectProcess('nobody')).rejects.toThrow('nobody not found');
    expect([built(), stars(), rooms.isInRoomBuildProgress]).toEqual([[], 2, false]);
  });

  it('lets the player tap what opens over it', () => {
    const options = levelUp.parts.find(({ type }) => type === ViewOptions)?.fields as Partial<ViewOptions>;
    expect(options.viewLayer).toBeGreaterThanOrEqual(ViewLayer.Top);
  });
});

it('shows furniture as soon as it can be had', async () => {
  const assets = stage.entry.getManager(AssetsManager);
  const load = assets && vi.spyOn(assets, 'loadSpineAsync').mockRejectedValueOnce(new Error('offline'));
  save().sceneData.gotoScene(TWO);
  await rooms.tryChangeRoom(TWO);
  const room = rooms.getView()?.getRoom();
  expect([load?.mock.calls.length, room?.missingObjects.length]).toEqual([1, 1]);
  await stage.seconds(4);
  expect(room?.missingObjects).toEqual([]);
});

describe('the way to the next room', () => {
  const finish = async () => {
    // What no line reaches does not count here.
    fillTable(
      SceneModel,
      SceneModel.modelsArray.filter(({ id }) => id !== 'c'),
    );
    RoomConfigController.warmUp();
    save().sceneData.buildObject('a');
    const done = rooms.runUnlockObjectProcess('b');
    await stage.seconds(12);
    await done;
  };

  it('opens after the last object, with nothing built', async () => {
    await finish();
    expect([save().sceneData.currentRoomId, save().sceneData.stayRoomId, built()]).toEqual([TWO, TWO, []]);
    expect(rooms.getView()?.getRoom()?.roomId).toBe(TWO);
    expect([rooms.isInRoomBuildProgress, isBlocked()]).toEqual([false, false]);
  });

  it('leaves the player in the finished room when the next cannot be loaded, and goes on later', async () => {
    stage.forget(path(TWO));
    answer = false;
    await finish();
    const shown = () => [save().sceneData.currentRoomId, rooms.getView()?.getRoom()?.roomId];
    expect([shown(), built()]).toEqual([
      [ONE, ONE],
      ['a', 'b'],
    ]);
    expect([rooms.isInRoomBuildProgress, isBlocked()]).toEqual([false, false]);
    stage.prefab(path(TWO), roomOf(['d']));
    rooms.onFocus();
    await stage.seconds(8);
    expect(shown()).toEqual([TWO, TWO]);
  });

  it('tries again as often as the player wishes, and never takes the touches meanwhile', async () => {
    stage.forget(path(TWO));
    await finish();
    expect([stage.entry.getController(Question)?.asked, isBlocked()]).toEqual([1, false]);
  });

  it('refuses rooms that are closed, shown already or none', async () => {
    for (const [id, words] of [
      ['7', '只可以切换到主模块的房间'],
      [ONE, '不可切换到当前所在场景'],
      [TWO, '不可切换到未解锁的房间'],
    ] as const) {
      await expect(rooms.tryChangeRoom(id)).rejects.toThrow(words);
    }
    expect(save().sceneData.stayRoomId).toBe(ONE);
  });
});
