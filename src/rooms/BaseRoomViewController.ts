/*
 * Controls a room page: it shows and destroys the room, hides and restores the surrounding UI, and
 * turns callback animations into promises that a build sequence can await. Drawing is passed on to
 * the view, and assets come from the `RoomResourceLoader` kept in `_resLoader`. A change of room
 * has to destroy the old room before `showRoom` replaces that loader. Most steps tolerate a
 * missing view or UI controller by doing nothing or resolving at once, so a sequence does not
 * stall.
 */
import { TabBarViewController } from '#common/tabs/TabBarViewController';
import type { Prefab } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import { PromiseError } from '#framework/async/PromiseError';
import { waitAtMost } from '#framework/async/waitAtMost';
import type { GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { trackEvent } from '#framework/hooks/trackEvent';
import { delayPromise } from '#framework/utils/GameUtils';
import { RoomConfigController } from './config/RoomConfigController';
import type { RoomObjectModel } from './config/RoomDefines';
import { curtain, mainButtons, statusBar, tabs } from './otherControllers';
import type { Room } from './parts/Room';
import { RoomResourceLoader } from './RoomResourceLoader';
import type { BaseRoomView } from './view/BaseRoomView';

const HIDE_BUTTONS_SECONDS = 0.35;
/** Options for the animation of experience points. It is fast, because the player waits for it after each build. */
const EXPERIENCE_ANIMATION = { isRealNumber: true, everyDelay: 0.03, bezerTime: 0.4 } as const;
const MAX_EXPERIENCE_SECONDS = 6;

/** Base class for the controllers of room pages in the main game and in cups. */
export abstract class BaseRoomViewController<V extends BaseRoomView = BaseRoomView> extends TabBarViewController<V> {
  /**
   * Undefined until `constructLoader` or `showRoom` runs. Destroying a room does not clear it.
   */
  protected _resLoader: RoomResourceLoader | undefined;
  protected _isInRoomBuildProgress = false;

  abstract get roomId(): string;

  get loader(): RoomResourceLoader | undefined {
    return this._resLoader;
  }

  /** True while `markBusyDuring` is running, such as during a build. */
  get isInRoomBuildProgress(): boolean {
    return this._isInRoomBuildProgress;
  }

  /**
   * The flag is a plain boolean without a count, so calls must not overlap: the first one to end
   * would clear it for the other.
   */
  async markBusyDuring(run: () => Promise<void>): Promise<void> {
    this._isInRoomBuildProgress = true;
    try {
      // An error from `run` still reaches the caller, but `finally` clears the flag first.
      // Otherwise one failed build would leave the page marked as busy.
      await run();
    } finally {
      this._isInRoomBuildProgress = false;
    }
  }

  /**
   * Loaders are cached by room id, so a later `showRoom` for this id gets the same loader and its
   * prefab, unless the loader was released in between. `_resLoader` is left alone, so the current
   * room is not affected.
   */
  preloadRoomResource(roomId: string): Promise<Prefab> {
    return RoomResourceLoader.roomLoaderWithId(roomId).loadRoomBasePrefab();
  }

  constructLoader(): void {
    this._resLoader = RoomResourceLoader.roomLoaderWithId(this.roomId);
  }

  async playBuildObjectAnimationWithId(module: GameModule, objectId: string): Promise<void> {
    const rows = RoomConfigController.getObjectModelsWithRoomId(module, this.roomId);
    // An id that is not among this room's rows rejects the promise. A missing view, by contrast,
    // resolves without an animation.
    if (!rows.some(({ id }) => id === objectId)) {
      throw new PromiseError(`房间 ${this.roomId} 没有该部件: ${objectId}`);
    }
    await this.view?.playBuildObjectAnimationWithId(objectId);
  }

  /** Hides the status bar, the main buttons and the tabs. */
  cleanGameUI(): Promise<void> {
    statusBar()?.hideStateUI(true);
    mainButtons()?.hideUI(true);
    tabs()?.getTabBarOutOfVision();
    // Resolves after a fixed 0.35 seconds and does not listen for the end of the three animations.
    // A longer hiding animation needs a larger constant.
    return delayPromise(HIDE_BUTTONS_SECONDS);
  }

  resetGameUI(): void {
    statusBar()?.showStateUI(true);
    mainButtons()?.showUI(true);
    tabs()?.bringTabBarToVision();
  }

  async playGetExpAnimation(amount: number, objectId: string): Promise<void> {
    const bar = statusBar();
    if (!bar) return;
    bar.showStateUI();
    const info = {
      resourceType: ResourceType.Exp,
      addValue: amount,
      isNotShowAnimation: true,
      animationPoint: this.view?.getRoomObjectAnchorPosition(objectId),
      ...EXPERIENCE_ANIMATION,
    };
    // `done` is handed over as the bar's callback, so this promise stays pending for as long as
    // the bar does not call it.
    const landed = new Promise<void>((done) => bar.showResAnimation(info, done, false));
    // Limits the wait to 6 seconds, so that a lost callback cannot block the build sequence for
    // good.
    await waitAtMost(MAX_EXPERIENCE_SECONDS, 'The animation of the experience points', landed);
  }

  /** Returns true if the player has reached a new level. Waits until the level-up window is closed. */
  tryShowLevelUpView(): Promise<boolean> {
    const bar = statusBar();
    // The value that `checkUpLevel` passes to its callback becomes the result. Without a status
    // bar the answer is false at once.
    return bar ? new Promise((done) => bar.checkUpLevel(done)) : Promise.resolve(false);
  }

  showCloseCurtainAnimation(): Promise<void> {
    return new Promise((done) => {
      const transition = curtain();
      // Without a curtain the promise must still resolve, or the change of room would wait
      // forever.
      if (transition) transition.playCloseCurtainAnimation(done);
      else done();
    });
  }

  showOpenCurtainAnimation(delay = 0): Promise<void> {
    return new Promise((done) => {
      const transition = curtain();
      if (transition) transition.playOpenCurtainAnimation(done, delay);
      else done();
    });
  }

  /**
   * Call this before `showRoom`. Afterwards `_resLoader` belongs to the new room, and its assets
   * would be released instead.
   */
  destroyOldRoom(): void {
    this.destroyRoom(this.view?.getRoom(), this._resLoader);
  }

  destroyRoom(room: Room | undefined, loader: RoomResourceLoader | undefined): void {
    // The room goes first, so that it is gone before its prefab, skeletons and pictures are
    // released.
    room?.destroy();
    // Also removes the loader from the cache, so the next request for this room id creates a fresh
    // one.
    if (loader) RoomResourceLoader.releaseRoomLoader(loader);
  }

  loadAllRoomResources(): Promise<void> {
    return this.view?.loadAllRoomResources() ?? Promise.resolve();
  }

  playBuildObjectCompelteAnimation(): Promise<void> {
    return this.view?.playBuildObjectCompelteAnimation() ?? Promise.resolve();
  }

  playSingleBuildObjectCompelteAnimation(objectId: string): Promise<void> {
    return this.view?.playSingleBuildObjectCompelteAnimation(objectId) ?? Promise.resolve();
  }

  showShortcutButton(row: RoomObjectModel): void {
    this.view?.showShortcutButton(row);
  }

  hideShortcutButton(row: RoomObjectModel): void {
    this.view?.hideShortcutButton(row);
  }

  showAllShortcutButtons(): void {
    this.view?.showAllShortcutButtons();
  }

  hideAllShortcutButtons(): void {
    this.view?.hideAllShortcutButtons();
  }

  showAllThinkViews(): void {
    this.view?.showAllThinkViews();
  }

  hideAllThinkViews(): void {
    this.view?.hideAllThinkViews();
  }

  recycleBuildCompleteAnimations(): void {
    this.view?.recycleBuildCompleteAnimations();
  }

  trackUserBuildRoomInfo(objectId: string): void {
    // The id must begin with digits: `'12'` is sent as 12, but an id that starts with a letter
    // would be sent as `NaN`.
    trackEvent('building_level', { level_id: Number.parseInt(objectId, 10) });
  }

  trackUserFinishRoomInfo(roomId: string): void {
    trackEvent('new_scene', { scene_id: Number.parseInt(roomId, 10) });
  }

  /** Shows a loaded room, with the furniture that the player has already built. */
  showRoom(node: Node, roomId: string): void {
    const { view } = this;
    const loader = RoomResourceLoader.roomLoaderWithId(roomId);
    // Set before the check for a view, so `loader` matches the requested room even if nothing can
    // be drawn. `roomId` is a parameter and can differ from `this.roomId`.
    this._resLoader = loader;
    if (!view) return;
    view.setRoom(view.addRoomNode(node, roomId, loader));
    // Not awaited: the method returns while furniture may still be appearing.
    void view.showUnlockedObjects();
  }
}
