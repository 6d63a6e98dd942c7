/*
 * Leads the start from the check of the bundles to the main scene. The component listens to the
 * checker on its own node. After a success it caches the background, prepares the files of the
 * main scene and opens that scene. A failure in either stage ends in `showFailure()`, with a
 * function that repeats just that stage. The optional picture loads independently, and its failure
 * does not stop the start.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { component } from '#engine/metadata';
import { Node } from '#engine/Node';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { downloadPart, isMissingOnServer } from '#framework/assets/downloadPart';
import { Logger } from '#framework/host/Logger';
import { GameUtils } from '#framework/utils/GameUtils';
import { native } from '#platform/nativeApp';
import { HotUpdateChecker } from './HotUpdateChecker';
import { showFailure } from './startFailure';

export enum Scene {
  HotUpdate = 'hotupdate',
  Main = 'main',
}

/** Controls the first scene. Opens the main scene when the `HotUpdateChecker` of the same node has succeeded. */
@component('HotUpdateScene', { single: true, requires: [HotUpdateChecker] })
export class HotUpdateScene extends Component {
  /**
   * Loads the files of the main scene. Called when the `HotUpdateChecker` has succeeded, because the lists of bundles
   * are unknown before.
   */
  static prepareMain: () => Promise<void> = () => Promise.resolve();
  /** Address of the picture that the scene shows. */
  static picture: string | undefined;
  /**
   * Holds the reference taken in `showPicture()` until `onDestroy` gives it back.
   */
  private pictureFrame: SpriteFrame | undefined;

  override onLoad(): void {
    engine.setResolutionPolicy(GameUtils.isRoughiPad() ? 'fixed-height' : 'fixed-width');
    const checker = this.getComponent(HotUpdateChecker);
    // Registered in `onLoad`, because the checker begins its work in `start()` and does not repeat
    // a result for late listeners.
    checker?.onProgress(this.onHotUpdateProgress, this);
    checker?.onComplete(this.onHotUpdateFinished, this);
    this.scheduleOnce(0, () => native.app?.hideSplash());
    if (HotUpdateScene.picture) void this.showPicture(HotUpdateScene.picture);
  }

  override onDestroy(): void {
    this.pictureFrame?.decRef();
  }

  onHotUpdateProgress(percent: number): void {
    Logger.debug(`progress: ${percent}`);
  }

  onHotUpdateFinished(success: boolean, error?: unknown): void {
    if (success) {
      Logger.debug('热更新成功');
      void this.enterMainScene();
      return;
    }
    Logger.info('热更新失败', error);
    // If the server no longer has the files, the same request would fail again, so no function for
    // another try is passed.
    showFailure(isMissingOnServer(error) ? undefined : () => void this.getComponent(HotUpdateChecker)?.check());
  }

  private async showPicture(picture: string): Promise<void> {
    try {
      const frame = (await engine.assets.loadPicture(picture)).addRef();
      // If the scene was destroyed during the load, `onDestroy` ran before the frame was stored.
      // The reference must then be given back here.
      if (!this.isValid) {
        frame.decRef();
        return;
      }
      this.pictureFrame = frame;
      const node = new Node('picture');
      Object.assign(node.addComponent(Sprite), { sizeMode: SpriteSize.Raw, spriteFrame: frame });
      this.node.addChild(node);
    } catch (error) {
      Logger.warn('The first picture is missing.', error);
    }
  }

  private async enterMainScene(): Promise<void> {
    try {
      // Must be finished before the scene opens, because `MainScene.onLoad` reads the cached frame
      // without waiting for it.
      await AssetBundleInfoChecker.cacheMainSceneBgSpriteFrame();
      // The arrow function reads `prepareMain` when it is called, so a function that was assigned
      // after this class was loaded is used.
      await downloadPart(() => HotUpdateScene.prepareMain());
      engine.loadScene(Scene.Main);
    } catch (error) {
      Logger.error('加载主场景失败: ', error);
      // Repeats only this stage, since the lists of bundles have already arrived.
      showFailure(isMissingOnServer(error) ? undefined : () => void this.enterMainScene());
    }
  }
}
