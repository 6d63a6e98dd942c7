import { PlayerManager } from '#data/PlayerManager';
import type { SpineData } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { SpecialVideoView } from './SpecialVideoView';

/** Four short films, each a reward for a level. They are played by figures, so a film is as small as a room. */
@registerClass('SpecialVideoViewController')
export class SpecialVideoViewController extends BaseViewController<SpecialVideoView> {
  readonly videoName = [1, 2, 3, 4] as const;
  readonly videoLevelConfig = [20, 30, 40, 60] as const;

  get currentLevel(): number {
    return PlayerManager.instance?.userData.level ?? 1;
  }

  isOpen(index: number): boolean {
    return this.currentLevel >= (this.videoLevelConfig[index] ?? 60);
  }

  /** "" when there is no such film. */
  videoPathAt(index: number): string {
    const name = this.videoName[index];
    return name === undefined ? '' : `remote/-views/special/spine/film${name}`;
  }

  /** Resolves when the film has ended; false when it did not play. */
  async playVideoAt(index: number, play: (film: SpineData) => Promise<void>): Promise<boolean> {
    const path = this.videoPathAt(index);
    if (!path) return false;
    try {
      const film = await Entry.getManager(AssetsManager)?.loadSpineAsync(path);
      if (film) await play(film);
      return film !== undefined;
    } catch (error) {
      Logger.warn(`The film "${path}" does not play.`, error);
      return false;
    } finally {
      Entry.getManager(AssetsManager)?.releaseAsset(path, 'spine');
    }
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SpecialVideoViewController: SpecialVideoViewController;
  }
}
