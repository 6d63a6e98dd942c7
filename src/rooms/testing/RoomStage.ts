/*
 * Prepares a small, complete game for tests: config tables, prefabs, a save and the controller of
 * the room page. The constructor sets up the data first and then creates what works with it, but
 * shows nothing. Tests of the rooms call `enter()` next, while others, such as those of the talks,
 * use only the prepared stage and add their own tables, prefabs and controllers. Afterwards tests
 * act through button clicks and read the results from the save or from the visible nodes.
 */
import { ChapterModel, LockAreaModel, PropsModel, SceneModel, VipareaModel } from '#config/generated/models';
import roomView from '#content/prefabs/gameassets/room/room_view';
import shortcut from '#content/prefabs/gameassets/roomshared-2/prefabs/build_shortcut_button';
import rewardBox from '#content/prefabs/gameassets/roomshared-2/prefabs/reward_box';
import burst from '#content/prefabs/gameassets/roomshared-2/prefabs/room_object_complete_animation';
import thought from '#content/prefabs/gameassets/roomshared-2/prefabs/room_think_view';
import buildAnimation from '#content/prefabs/remote/-roombuildanim/normal/build_animation';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import type { UserDataModel } from '#data/UserDataModel';
import { Button } from '#engine/components/Button';
import { node, part } from '#engine/prefab/builder';
import { instantiate } from '#engine/prefab/instantiate';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ViewManager } from '#framework/views/ViewManager';
import { Stage } from '#hosts/headless/Stage';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomObjectParent } from '../parts/RoomObjectParent';
import { RoomResourceLoader } from '../RoomResourceLoader';
import { RoomViewController } from '../RoomViewController';
import '#framework/views/ViewAnimators';
import '../view/RoomView';

export const ROOM_1_ID = '1060001';
export const ROOM_2_ID = '1060002';

/**
 * Builds the node tree of a room, with one child for each argument. For example, `roomOf(['a',
 * 'b'], ['c'])` gives "spot0" with the objects a and b, and "spot1" with c.
 */
export const roomOf = (...spots: (readonly string[])[]) =>
  node(
    'room',
    {},
    [],
    spots.map((objectIds, i) => node(`spot${i}`, {}, [part(RoomObjectParent, { objectIds, spinePath: `spot${i}` })])),
  );

/**
 * Test environment with two rooms. In the first room, one piece of furniture is built in two stages, and another one in
 * a single stage.
 */
export class RoomStage extends Stage {
  /**
   * Exists as soon as the stage does, but its view is only set up by `enter()`.
   */
  readonly roomPage: RoomViewController;

  constructor() {
    super();
    fillSaveTables();
    fillTable(VipareaModel, []);
    // The second room names the first one in `exunlockArea`, and only the first has an unlock
    // reward.
    fillTable(LockAreaModel, [
      { id: ROOM_1_ID, exunlockArea: '0', areaName: 'room_1', unlockprogress: ['2'], unlockreward: ['10001'] },
      { id: ROOM_2_ID, exunlockArea: ROOM_1_ID, areaName: 'room_2' },
    ]);
    // "b" is the second stage of "a": it names "a" in `unlockType` and shares its spot in the
    // prefab below. The area is a number here but a string in the other tables.
    fillTable(SceneModel, [
      { id: 'a', belongArea: 1060001, unlockMagicnum: 3, xpreward: 1, buildpi: 'a_1' },
      { id: 'b', belongArea: 1060001, unlockMagicnum: 4, xpreward: 1, unlockType: 'a', buildpi: 'a_2' },
      { id: 'c', belongArea: 1060001, unlockMagicnum: 5, xpreward: 1, buildpi: 'c_1' },
      { id: 'd', belongArea: 1060002, unlockMagicnum: 2, xpreward: 1, buildpi: 'd_1' },
    ]);
    fillTable(ChapterModel, [{ id: '1', belongArea: [ROOM_1_ID, ROOM_2_ID] }]);
    fillTable(PropsModel, []);
    const shared = 'gameassets/roomshared-2/prefabs/';
    this.prefab(`${shared}build_shortcut_button`, shortcut);
    this.prefab(`${shared}room_think_view`, thought);
    this.prefab(`${shared}room_object_complete_animation`, burst);
    this.prefab(`${shared}reward_box`, rewardBox);
    this.prefab('remote/-roombuildanim/normal/build_animation', buildAnimation);
    this.prefab('gameassets/room/room_view', roomView);
    // The object ids must match the rows of `SceneModel` above, and the path must contain the id
    // of the room.
    this.prefab(`remote/-rooms/-room${ROOM_1_ID}/bg/room`, roomOf(['a', 'b'], ['c']));
    this.prefab(`remote/-rooms/-room${ROOM_2_ID}/bg/room`, roomOf(['d']));
    // Releases the loaders of the previous test. They are static, so they would still contain its rooms.
    for (const room of [ROOM_1_ID, ROOM_2_ID]) RoomResourceLoader.releaseRoomLoader(room);
    // `save` and the getters based on it read from this manager, and throw an error without it.
    this.entry.addManager(PlayerManager);
    RoomConfigController.warmUp();
    this.roomPage = this.controller(RoomViewController);
  }

  /** Opens the room page, then sets the player's number of stars. */
  async enter(stars: number): Promise<void> {
    // The view is created without `showView`, in the same way as at the start of the game.
    const { roomPage } = this;
    // The order matters: the controller is initialized before its template is loaded, and the view
    // gets its nodes before it is added to the layer and told that it is shown.
    roomPage.vm_init();
    const template = await this.entry.getManager(ViewManager)?.preloadViewController(roomPage);
    if (!template) throw new Error('The stage has no ViewManager.');
    const root = instantiate(template);
    roomPage.getView()?.vm_init(root);
    // Set by hand, because `showView`, which is not used here, is not there to do it.
    roomPage.isViewVisible = true;
    this.entry.viewContainerForLayer(ViewLayer.Root).addChild(root);
    roomPage.vm_onViewShow(undefined);
    // Lets the page finish opening, so that the stars change while it is already visible.
    await this.seconds(0.2);
    this.save.resData.setResourceByType(ResourceType.Star, stars);
  }

  /**
   * Looks up the save at each access and throws if there is none, so a test stops at the real
   * cause instead of at a later `undefined`.
   */
  get save(): UserDataModel {
    const data = PlayerManager.instance?.userData;
    if (!data) throw new Error('There is no save.');
    return data;
  }

  get builtObjectIds(): readonly string[] {
    return this.save.sceneData.allBuiltObjectIds;
  }

  get stars(): number {
    return this.save.resData.getResourceByType(ResourceType.Star);
  }

  /** True if a mask in the top layer is visible. */
  get isBlocked(): boolean {
    const { children } = this.entry.viewContainerForLayer(ViewLayer.Top);
    return children.some((child) => child.name === 'mask' && child.activeInHierarchy);
  }

  /** Clicks a visible button with this name, unless it is disabled. `index` selects one of several buttons. */
  press(controller: BaseViewController, name: string, index = 0): void {
    // Without a view the list is empty, which leads to the same error as a button that is not
    // visible.
    const found = controller.getView()?.node?.getComponentsInChildren(Button) ?? [];
    // Hidden buttons are removed before `index` is applied, so index 1 is the second visible
    // button with this name.
    const button = found.filter(({ node }) => node.name === name && node.activeInHierarchy)[index];
    if (!button) throw new Error(`No button "${name}" is visible.`);
    // A disabled button ignores the click silently, as it would a tap, whereas an invisible one is
    // an error.
    if (button.interactable) button.node.emit('click');
  }
}
