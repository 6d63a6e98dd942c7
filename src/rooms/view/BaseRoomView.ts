/*
 * Keeps one room on screen and connects it with the layers above it. A load places the room's
 * node, makes it the current room, sets up its build buttons and then shows the furniture, with
 * retries for whatever is missing. The room calls back when a build starts, and the view answers
 * with clouds. Subclasses supply the room's id, module, loader and built objects. These can change
 * during any wait, so asynchronous steps compare the captured room or loader with the current one
 * before they touch the screen.
 */
import { Prefab } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { clamp, type Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { startRetriedLoad } from '#framework/assets/retryUntilLoaded';
import { waitAtMost } from '#framework/async/waitAtMost';
import { withTimeout } from '#framework/async/withTimeout';
import type { GameModule } from '#framework/constants/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { RoomConfigController } from '../config/RoomConfigController';
import type { RoomObjectModel } from '../config/RoomDefines';
import type { AnimatedPart, BuildComponent } from '../parts/BuildComponent';
import { Room, type RoomNotifier } from '../parts/Room';
import type { RoomResourceLoader } from '../RoomResourceLoader';
import { BuildBursts } from './BuildBursts';
import { RoomBuildShortcutButton } from './RoomBuildShortcutButton';
import { RoomThinkView } from './RoomThinkView';

const SINGLE_BURST_SECONDS = 1.5;
const ALL_BURSTS_SECONDS = 4;
/** The cloud has its original size over furniture of this width. Over wider furniture, it is larger. */
const CLOUD_WIDTH = 300;
/**
 * In milliseconds, unlike the two durations above.
 */
const CLOUD_TIMEOUT_MS = 3000;

/** Base class of the views that show a room. Above the room, they show build animations, prices and speech bubbles. */
export abstract class BaseRoomView extends BaseView implements RoomNotifier {
  /**
   * Can still hold a room that is no longer valid, so read it through `getRoom`.
   */
  private room: Room | undefined;
  /** Running first attempts to load a room, by its loader. */
  private readonly loading = new Map<RoomResourceLoader | undefined, Promise<void>>();
  /**
   * Grows to the largest number of parts seen and is then reused by index. Buttons that the
   * current room doesn't need stay in the list, cleaned and hidden.
   */
  private readonly shortcuts: RoomBuildShortcutButton[] = [];
  private readonly thinkViews: RoomThinkView[] = [];
  /**
   * Clouds on screen, from the start callback of a build until the callback that removes them.
   */
  private readonly buildEffects = new Map<AnimatedPart, Node>();
  /**
   * The layer is passed as a function, because this field is set during construction. The node is
   * looked up at each burst instead.
   */
  private readonly bursts = new BuildBursts(() => this.getNodeWithName('animation'));

  abstract get roomId(): string;
  abstract get gameModule(): GameModule;
  /**
   * Compared by identity to notice a change of room, so it must return the same object for as long
   * as the room stays the same.
   */
  abstract get loader(): RoomResourceLoader | undefined;
  abstract get unlockedObjectIds(): readonly string[];

  roomContainer(): Node | undefined {
    return this.getNodeWithName('room_container');
  }

  animationContainer(): Node | undefined {
    return this.getNodeWithName('animation');
  }

  buildButtonContainer(): Node | undefined {
    return this.getNodeWithName('btns');
  }

  buildThinkViewContainer(): Node | undefined {
    return this.getNodeWithName('think');
  }

  buildButtonPrefab(): Prefab | undefined {
    return this.getAssetWithName('build_shortcut_button', Prefab);
  }

  thinkViewPrefab(): Prefab | undefined {
    return this.getAssetWithName('room_think_view', Prefab);
  }

  buildCompleteAnimationPrefab(): Prefab | undefined {
    return this.getAssetWithName('room_object_complete_animation', Prefab);
  }

  setupRecyleAnimationPrefabs(): void {
    this.bursts.register(this.buildCompleteAnimationPrefab());
  }

  getRoom(): Room | undefined {
    return this.room?.isValid() ? this.room : undefined;
  }

  /** Loads the current room and shows it. Resolves after the first attempt, even if this attempt has failed. */
  loadAllRoomResources(): Promise<void> {
    const { loader, roomId } = this;
    const isShown = () => this.getRoom()?.roomId === roomId;
    const currentLoad = this.loading.get(loader);
    if (currentLoad || isShown()) return currentLoad ?? Promise.resolve();
    // Ends the retries when the view is gone, the player has moved to another room, or the room is
    // already on screen.
    const isWanted = () => this.isValid() && loader === this.loader && !isShown();
    const place = () => this.placeRoom();
    const { firstAttempt: tried } = startRetriedLoad(`The room ${roomId}`, place, isWanted);
    // The callback of `finally` runs in a later microtask, so the entry is set below before it can
    // be deleted. Later retries are not in the map: a new call can then start a second load, and
    // `placeRoom` checks again to avoid a duplicate room.
    const loading = tried.finally(() => this.loading.delete(loader));
    this.loading.set(loader, loading);
    return loading;
  }

  addRoomNode(node: Node, roomId: string, loader: RoomResourceLoader): Room {
    this.roomContainer()?.addChild(node);
    const room = new Room(this);
    room.bindNode(node);
    room.roomId = roomId;
    room.roomLoader = loader;
    return room;
  }

  setRoom(room: Room): void {
    // Must be set before the buttons are configured, because they read their parts through
    // `getRoom`. Speech bubbles are not set up here; that takes a call of `configBuildThinkViews`.
    this.room = room;
    room.notifier = this;
    this.configBuildShortcutButtons();
  }

  /**
   * Shows all furniture in its current state, without build animations. Resolves after the first attempt. If skeletons
   * are missing, more attempts follow.
   */
  async showUnlockedObjects(): Promise<void> {
    const room = this.getRoom();
    if (!room) return;
    const isThere = () => room === this.getRoom();
    // Holds what is still to be shown. With 10 objects of which 2 lack a skeleton, the first
    // attempt handles 10 and the next only those 2. The unlocked ids are read anew in each
    // attempt, so builds made in between count.
    let { objects } = room;
    const show = async () => {
      await room.showObjectsWithoutAnimation(this.unlockedObjectIds, objects);
      objects = room.missingObjects;
      // The error marks the attempt as failed, which leads to another one. If the room was
      // replaced meanwhile, nothing is thrown, since its furniture no longer matters.
      if (isThere() && objects.length) throw new Error(`${objects.length} pieces of furniture have no skeleton.`);
    };
    await startRetriedLoad(`The furniture of the room ${room.roomId}`, show, isThere).firstAttempt;
  }

  async playBuildObjectAnimationWithId(objectId: string): Promise<void> {
    await this.getRoom()?.playBuildAnimationWithId(objectId);
  }

  async playSingleBuildObjectCompelteAnimation(objectId: string): Promise<void> {
    const room = this.getRoom();
    const part = room?.getObjectParentWithId(objectId);
    for (const character of room?.thinkObj ?? []) character.playJoyAnimation();
    // The delay only limits the wait. A longer effect plays on, and its node goes back to the pool
    // when it ends.
    if (part) await Promise.race([this.bursts.play([part]), delayPromise(SINGLE_BURST_SECONDS)]);
  }

  async playBuildObjectCompelteAnimation(): Promise<void> {
    await waitAtMost(
      ALL_BURSTS_SECONDS,
      'The light effects over a finished room',
      this.bursts.play(this.getRoom()?.objects ?? []),
    );
  }

  recycleBuildCompleteAnimations(): void {
    this.bursts.recycle();
  }

  getRoomObjectAnchorPosition(objectId: string): Point {
    const { width, height } = engine.screen.visibleSize;
    // Without a room or a matching part, the centre of the screen is used, so callers always get a
    // point to animate to or from.
    return this.getRoom()?.getObjectParentWithId(objectId)?.anchorWorldPosition ?? { x: width / 2, y: height / 2 };
  }

  /** Returns the stages of this part of the room, in the order in which its button builds them. */
  objectBuildConfigLineWithObjectIds(part: BuildComponent): readonly RoomObjectModel[] {
    const lines = RoomConfigController.roomObjectBuildLines(this.gameModule, this.roomId);
    // Each id of the line must belong to the part. A part with a, b and c matches the line a, b,
    // while a part with only a does not.
    return lines.find((line) => line.every(({ id }) => part.containObjectId(id))) ?? [];
  }

  configBuildShortcutButtons(): void {
    const parts = this.getRoom()?.buildCompDatas ?? [];
    const container = this.buildButtonContainer();
    const template = this.buildButtonPrefab();
    if (!container || !template) return;
    while (this.shortcuts.length < parts.length) {
      const button = new RoomBuildShortcutButton(this);
      const node = instantiate(template);
      container.addChild(node);
      button.bindNode(node);
      this.shortcuts.push(button);
    }
    // All buttons are cleaned before any is filled. If the last room had 5 parts and this one has
    // 3, the last 2 buttons stay hidden, with an empty `roomId`.
    for (const button of this.shortcuts) button.clean();
    for (const [index, part] of parts.entries()) {
      const button = this.shortcuts[index];
      if (!button) continue;
      button.roomId = this.roomId;
      button.gameModule = this.gameModule;
      button.roomObjectLine = this.objectBuildConfigLineWithObjectIds(part);
      button.part = part;
      // Comes last, because it works out the next stage, price and position from the fields set
      // above.
      button.refresh();
    }
  }

  showShortcutButton(row: RoomObjectModel): void {
    const button = this.shortcuts.find((each) => each.containObjectId(row.id));
    // The button is found by any stage in its line, but after the refresh it shows the next stage
    // to build, which can be a different one from `row`.
    button?.refresh();
    void button?.playShowAnimation();
  }

  hideShortcutButton(row: RoomObjectModel): void {
    void this.shortcuts.find((each) => each.containObjectId(row.id))?.playHideAnimation();
  }

  showAllShortcutButtons(): void {
    const container = this.buildButtonContainer();
    if (container) container.active = true;
    for (const button of this.shortcuts) {
      // Cleaned spare buttons have no room id and fail this test, so they don't pop in.
      if (button.roomId === this.roomId) button.popIn();
      else button.hide();
    }
  }

  hideAllShortcutButtons(): void {
    const container = this.buildButtonContainer();
    if (container) container.active = false;
  }

  configBuildThinkViews(): void {
    const thoughts = this.getRoom()?.thinkObj ?? [];
    const container = this.buildThinkViewContainer();
    const template = this.thinkViewPrefab();
    if (!container || !template) return;
    while (this.thinkViews.length < thoughts.length) {
      const view = new RoomThinkView(this);
      const node = instantiate(template);
      container.addChild(node);
      view.bindNode(node);
      this.thinkViews.push(view);
    }
    for (const view of this.thinkViews) view.clean();
    for (const [index, think] of thoughts.entries()) {
      const view = this.thinkViews[index];
      if (!view) continue;
      view.roomId = this.roomId;
      view.setData(think);
      view.refresh();
    }
  }

  showAllThinkViews(): void {
    const container = this.buildThinkViewContainer();
    if (container) container.active = true;
    for (const view of this.thinkViews) view.refresh();
  }

  hideAllThinkViews(): void {
    // Refreshing first closes open bubbles and stops their tweens, so no half-finished bubble
    // returns when the container is shown again.
    for (const view of this.thinkViews) view.refresh();
    const container = this.buildThinkViewContainer();
    if (container) container.active = false;
  }

  objectScaleChanged(): void {
    // Buttons and tap areas are placed from world positions of the furniture, so both must be
    // computed again after a change of scale.
    this.configBuildShortcutButtons();
    this.configBuildThinkViews();
  }

  /** Covers the furniture with a cloud. `objectUpgradeAnimationDidStart` removes it. */
  async objectUpgradeAnimationWillStart(room: Room, part: AnimatedPart): Promise<void> {
    const layer = this.animationContainer();
    if (room !== this.getRoom() || !layer) return;
    const node = await this.loadCloud();
    const spine = node?.find('spine')?.getComponent(Skeleton);
    // The furniture can disappear while the cloud loads, so it is checked after the wait.
    // Returning here only skips the cloud.
    if (!node || !spine || !part.isValid) return;
    layer.addChild(node);
    node.position = layer.toLocal(part.anchorWorldPosition);
    // A part's own `cloudWidth` takes precedence over the width of its node. A width of 390 gives
    // 1.3, while 150 gives 0.5 and is raised to 0.8, and 600 gives 2 and is lowered to 1.6.
    node.scale = clamp((part.cloudWidth ?? part.node.width) / CLOUD_WIDTH, 0.8, 1.6);
    // Stored before the animation is awaited, so that `objectUpgradeAnimationDidStart` can find
    // the cloud at any moment from now on.
    this.buildEffects.set(part, node);
    const isEventRoom = RoomConfigController.isActivityRoom(this.roomId);
    playSound(isEventRoom ? AudioPath.MAGICBUILD : AudioPath.ITEM_BUILD_LOOP);
    const entered = spine.play('Enter');
    // Queued behind 'Enter', so the cloud keeps moving until 'Exit' replaces the loop.
    spine.addAnimation('Idle', true);
    await entered;
    await delayPromise(0.3);
  }

  async objectUpgradeAnimationDidStart(room: Room, part: AnimatedPart): Promise<void> {
    const node = this.buildEffects.get(part);
    if (room !== this.getRoom() || !node?.isValid) return;
    // Removed from the map before the wait, so a second call for the same part doesn't play 'Exit'
    // again.
    this.buildEffects.delete(part);
    await node.find('spine')?.getComponent(Skeleton)?.play('Exit');
    if (node.isValid) node.removeFromParent();
  }

  /**
   * Loads the cloud that covers furniture during a build. If this fails or takes too long, returns undefined, and the
   * build continues without the cloud.
   */
  private async loadCloud(): Promise<Node | undefined> {
    try {
      // Without a loader this resolves to undefined at once, and the build goes on without a
      // cloud.
      const cloud = Promise.resolve(this.loader?.loadBuildAnimPrefab());
      return await withTimeout(cloud, CLOUD_TIMEOUT_MS, 'The build animation was not loaded in time.');
    } catch (error) {
      Logger.info('The build continues without its animation.', error);
      return undefined;
    }
  }

  private async placeRoom(): Promise<void> {
    const { loader, roomId } = this;
    if (!loader) return;
    const template = await loader.loadRoomBasePrefab();
    // During the loading, the player can have changed to another room, or another call can have shown this room
    // already.
    if (!this.isValid() || loader !== this.loader || this.getRoom()?.roomId === roomId) return;
    // The room must be current before its furniture is shown, because `showUnlockedObjects` takes
    // it from `getRoom`. Waiting for that call makes the load include the first attempt at the
    // furniture.
    this.setRoom(this.addRoomNode(instantiate(template), roomId, loader));
    await this.showUnlockedObjects();
  }
}
