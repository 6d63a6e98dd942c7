import { PlayerManager } from '#data/PlayerManager';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { downloadPart, isMissingOnServer, restartNeeded } from '#framework/downloadPart';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { PromiseError } from '#framework/PromiseError';
import { ports } from '#framework/ports';
import { registerClass } from '#framework/registry';
import { retryUntilLoaded } from '#framework/retryUntilLoaded';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { StoryView } from './StoryView';

/** The opening story: a new player's first screen, in the place of the room. */
@registerClass('StoryViewController')
export class StoryViewController extends BaseViewController<StoryView> {
  /** Resolves when the first scene shows; without a story the game begins. */
  showMeTheCampy(): Promise<void> {
    return new Promise((resolve) => {
      const story = this.view?.showStory(resolve) ?? Promise.reject(new PromiseError('It has no screen.'));
      story.catch(async (error: unknown) => {
        Logger.error('The opening story broke off.', error);
        resolve();
        await this.enterGameScene();
      });
    });
  }

  /** What the first room needs, while the last scene plays. Its guide comes only once, so nobody goes there without it. */
  async preloadRoomResources(): Promise<void> {
    await retryUntilLoaded(
      'The first room',
      () => this.loadRoom(),
      () => true,
    );
  }

  async enterGameScene(): Promise<void> {
    const player = PlayerManager.instance?.userData.playerData;
    if (player) player.watchedStory = true;
    PlayerManager.forceSync();
    try {
      await this.game?.showViews?.();
      Entry.getController('MainViewController')?.hideWorldMask();
      await this.view?.maskFadeOut();
    } catch (error) {
      Logger.error('The screens behind the story did not open.', error);
    }
    const tour = this.game?.tryShowRoomPuzzle?.();
    this.hideView();
    tour?.catch((error: unknown) => Logger.error('The riddles of the first room broke off.', error));
  }

  /** Nobody sees it twice. */
  deleteAllStoryAssetBundles(): void {
    const assets = Entry.getManager(AssetsManager);
    assets?.forceReleaseBundle('remote_story_audio');
    const prefix = assets?.bundleNameFromDirectory('remote/-story') ?? '';
    for (const { path, bundle } of ports.downloads?.files() ?? []) {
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
      if (isMissingOnServer(error)) restartNeeded.emit();
      throw error;
    }
  }

  private get game() {
    return Entry.instance?.game;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    StoryViewController: StoryViewController;
  }
}
