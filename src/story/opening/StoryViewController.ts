/*
 * Starts the opening story, loads the first room in the background and moves the player on to the
 * game. The view runs the scenes and calls back here twice: to preload the room, and to enter the
 * game at the end. A failed story leads to the same entry into the game, so the player is not
 * stuck in either case.
 */
import { PlayerManager } from '#data/PlayerManager';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { downloadPart, isMissingOnServer, restartNeeded } from '#framework/assets/downloadPart';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { StoryView } from './StoryView';

/** Controls the opening story, which new players see before the first room. */
@registerClass('StoryViewController')
export class StoryViewController extends BaseViewController<StoryView> {
  /** Starts the opening story. Resolves when the first scene starts. If the story fails, the game starts without it. */
  showMeTheCampy(): Promise<void> {
    // `resolve` is handed over as `onSceneStart`. The view calls it repeatedly, but a promise
    // settles once, so later calls have no effect.
    return new Promise((resolve) => {
      const story = this.view?.showStory(resolve) ?? Promise.reject(new PromiseError('The opening story has no view.'));
      story.catch(async (error: unknown) => {
        Logger.error('The opening story failed. The game starts without it.', error);
        // Resolved before the game is entered, so the caller does not wait for the pages to open.
        resolve();
        await this.enterGameScene();
      });
    });
  }

  /** Loads the first room during the last scene, with retries. */
  async preloadRoomResources(): Promise<void> {
    await retryUntilLoaded(
      'The first room',
      () => this.loadRoom(),
      () => true,
    );
  }

  async enterGameScene(): Promise<void> {
    const player = PlayerManager.instance?.userData.playerData;
    // Set before the pages open, so the story counts as watched even if opening them fails.
    if (player) player.watchedStory = true;
    PlayerManager.forceSync();
    try {
      await this.game?.showViews?.();
      Entry.getController('MainViewController')?.hideWorldMask();
      await this.view?.maskFadeOut();
    } catch (error) {
      Logger.error('The pages after the opening story could not be opened.', error);
    }
    // Started before the story's view is hidden but not awaited. Its errors are logged separately
    // below.
    const tour = this.game?.tryShowRoomPuzzle?.();
    this.hideView();
    tour?.catch((error: unknown) => Logger.error('The puzzles of the first room failed.', error));
  }

  deleteAllStoryAssetBundles(): void {
    const assets = Entry.getManager(AssetsManager);
    assets?.forceReleaseBundle('remote_story_audio');
    const prefix = assets?.bundleNameFromDirectory('remote/-story') ?? '';
    for (const { path, bundle } of ports.downloads?.files() ?? []) {
      // Without a known prefix nothing is removed, because `startsWith` would otherwise match the
      // bundles of unrelated files too.
      if (!prefix || !bundle?.startsWith(prefix)) continue;
      Logger.info(`Delete story ${bundle} asset bundle.`);
      ports.downloads?.remove(path);
    }
  }

  private async loadRoom(): Promise<void> {
    try {
      await downloadPart(async () => {
        await this.game?.preloadGameNeedResources?.();
        await this.game?.mustLoadRoomAllResources?.();
      });
    } catch (error) {
      // The error is thrown again after the signal, so that `retryUntilLoaded` still learns that
      // the attempt failed.
      if (isMissingOnServer(error)) restartNeeded.emit();
      throw error;
    }
  }

  private get game() {
    return Entry.instance?.game;
  }
}
