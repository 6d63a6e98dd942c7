/*
 * Runs the opening story as a loop over scene views, each bound to a prefab that is loaded shortly
 * before it is needed. While one scene plays, the next prefab is already loading, or the first
 * room during the last scene. Scenes call back through the stage methods to cover the screen and
 * to place the pointing finger. Prefabs are kept as promises by path, so preloading and later use
 * share one request, and each is released after its scene. When the loop ends, the view controller
 * opens the game.
 */
import type { Prefab } from '#engine/assets/assets';
import { Opacity } from '#engine/components/Opacity';
import type { Point } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { CatchFriendView } from './CatchFriendView';
import { FarFromHomeView } from './FarFromHomeView';
import { FindFriendView } from './FindFriendView';
import type { StorySceneView, StoryStage } from './StorySceneView';
import type { StoryViewController } from './StoryViewController';

const OPAQUE = 255;
const RETRY_DELAY_SECONDS = 1;

/** Plays the scenes of the opening story one after another. The screen is covered between them. */
@registerClass('StoryView')
export class StoryView extends BaseView<'gameassets/-views/story/story_view'> implements StoryStage {
  private scenes: readonly StorySceneView[] = [];
  private readonly prefabs = new Map<string, Promise<Prefab | undefined>>();

  override onInit(): void {
    // The order matters: the position in this list decides which prefab a scene gets, see
    // `pathOf`.
    this.scenes = [new FindFriendView(this), new CatchFriendView(this), new FarFromHomeView(this)];
    for (const name of ['mask', 'fade_mask', 'finger'] as const) this.setNodeActive(name, false);
  }

  override onDestroy(): void {
    // `release` deletes entries during this loop, which a Map iterator allows.
    for (const path of this.prefabs.keys()) this.release(path);
  }

  /**
   * Plays all scenes, and skips those that cannot be loaded.
   * Calls `onSceneStart` at the start of each scene and once at the end, so that it is called even if all scenes are
   * skipped.
   */
  async showStory(onSceneStart: () => void): Promise<void> {
    const controller = this.viewController as StoryViewController;
    for (const [index, scene] of this.scenes.entries()) {
      const path = pathOf(index);
      // `load` may return a preload that has already failed. `reload` then makes two more
      // attempts, so a scene is skipped after up to four.
      const prefab = (await this.load(path)) ?? (await this.reload(path));
      // Not awaited here, so that loading runs while the player watches the current scene.
      const next = index + 1 < this.scenes.length ? this.load(pathOf(index + 1)) : controller.preloadRoomResources();
      if (prefab && this.isValid()) {
        const node = instantiate(prefab);
        this.getNodeWithName('story_container')?.addChild(node);
        try {
          scene.bindNode(node);
          onSceneStart();
          // The first scene has no earlier scene that left the cover on. Not awaited, so the scene
          // starts while the cover is still fading.
          if (index > 0) void this.maskFadeOut();
          await scene.present();
        } catch (error) {
          Logger.error('A scene of the story failed. The next one follows.', error);
        }
      }
      // After the last scene this waits for the first room, so `enterGameScene` does not run
      // before that loading has ended.
      await next;
      // The scene goes before its prefab, so that no node still uses the assets when they are
      // released.
      scene.destroy();
      this.release(path);
    }
    onSceneStart();
    await controller.enterGameScene();
  }

  sceneWillChange(delay: number): Promise<void> {
    return this.maskFadeIn(delay);
  }

  async maskFadeIn(delay: number): Promise<void> {
    const cover = this.getComponentWithName('fade_mask', Opacity);
    if (!cover) return;
    // Set before the node becomes active. Otherwise the cover could flash at its old opacity
    // before the delay is over.
    cover.opacity = 0;
    cover.node.active = true;
    await tween(cover).delay(delay).to(1, { opacity: OPAQUE }).finished();
  }

  async maskFadeOut(): Promise<void> {
    const cover = this.getComponentWithName('fade_mask', Opacity);
    if (!cover) return;
    await tween(cover).to(0.5, { opacity: 0 }).finished();
    // The view can be destroyed during the half second of the fade.
    if (this.isValid()) cover.node.active = false;
  }

  playFingerClickAtLocation(world: Point): void {
    const finger = this.getNodeWithName('finger');
    if (!finger?.parent) return;
    // A node's position is relative to its parent, so the world point has to be converted first.
    finger.position = finger.parent.toLocal(world);
    finger.active = true;
    finger.getComponent(SpineExtender)?.playAnimationToState({ animationName: 'click', loop: true, force: true });
  }

  hideFinger(): void {
    this.setNodeActive('finger', false);
  }

  private load(path: string): Promise<Prefab | undefined> {
    const known = this.prefabs.get(path);
    if (known) return known;
    const coming = this.loadWithRetry(path);
    this.prefabs.set(path, coming);
    return coming;
  }

  /** Loads a scene again. `load` alone would return the failed attempt. */
  private reload(path: string): Promise<Prefab | undefined> {
    this.prefabs.delete(path);
    return this.load(path);
  }

  private async loadWithRetry(path: string): Promise<Prefab | undefined> {
    // Two attempts with one pause of a second between them. An error in the second attempt leads
    // to undefined instead of a rejection, so callers need no catch.
    for (const isLast of [false, true]) {
      try {
        return await Entry.getManager(AssetsManager)?.loadPrefabAsync(path);
      } catch (error) {
        Logger.warn(`A scene of the story could not be loaded, and is ${isLast ? 'skipped' : 'tried again'}.`, error);
        if (!isLast) await delayPromise(RETRY_DELAY_SECONDS);
      }
    }
    return undefined;
  }

  private release(path: string): void {
    const prefab = this.prefabs.get(path);
    this.prefabs.delete(path);
    // If the prefab is still loading, the release waits for it. A failed load gives undefined and
    // is not released. A second call for the same path finds no entry and does nothing.
    void prefab?.then((loaded) => loaded && Entry.getManager(AssetsManager)?.releaseAsset(path, 'prefab'));
  }
}

/**
 * Folders count from 1 and the list from 0, so index 0 gives "remote/-story/scene1/story".
 */
const pathOf = (scene: number): string => `remote/-story/scene${scene + 1}/story`;
