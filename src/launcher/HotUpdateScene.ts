import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import { component } from '#engine/metadata';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { GameUtils } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { native } from '#platform/nativeApp';
import { HotUpdateChecker } from './HotUpdateChecker';
import { showFailure } from './startFailure';

export enum Scene {
  HotUpdate = 'hotupdate',
  Main = 'main',
}

/** Drives the first scene: waits for the checker beside it and opens the main scene. */
@component('HotUpdateScene', { single: true, requires: [HotUpdateChecker] })
export class HotUpdateScene extends Component {
  /** Builds the main scene; it needs assets that are only known after the check. */
  static prepareMain: () => Promise<void> = () => Promise.resolve();

  override onLoad(): void {
    engine.setResolutionPolicy(GameUtils.isRoughiPad() ? 'fixed-height' : 'fixed-width');
    const checker = this.getComponent(HotUpdateChecker);
    checker?.onProgress(this.onHotUpdateProgress, this);
    checker?.onComplete(this.onHotUpdateFinished, this);
    this.scheduleOnce(0, () => native.app?.hideSplash());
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
    showFailure(() => void this.getComponent(HotUpdateChecker)?.check());
  }

  private async enterMainScene(): Promise<void> {
    try {
      await AssetBundleInfoChecker.cacheMainSceneBgSpriteFrame();
      await HotUpdateScene.prepareMain();
      engine.loadScene(Scene.Main);
    } catch (error) {
      Logger.error('加载主场景失败: ', error);
      showFailure(() => void this.enterMainScene());
    }
  }
}
