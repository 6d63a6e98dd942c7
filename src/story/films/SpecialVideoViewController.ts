import { PlayerManager } from '#data/PlayerManager';
import type { SpineData } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { SpecialVideoView } from './SpecialVideoView';

/** Shows four short films, which are unlocked at certain player levels. They are skeleton animations, not videos. */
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

  /** Path of the film. "" if the film does not exist. */
  videoPathAt(index: number): string {
    const name = this.videoName[index];
    return name === undefined ? '' : `remote/-views/special/spine/film${name}`;
  }

  /** Loads and plays a film. Resolves when it has ended, with false if it could not be played. */
  async playVideoAt(index: number, play: (film: SpineData) => Promise<void>): Promise<boolean> {
    const path = this.videoPathAt(index);
    if (!path) return false;
    try {
      const film = await Entry.getManager(AssetsManager)?.loadSpineAsync(path);
      if (film) await play(film);
      return film !== undefined;
    } catch (error) {
      Logger.warn(`The film "${path}" could not be played.`, error);
      return false;
    } finally {
      Entry.getManager(AssetsManager)?.releaseAsset(path, 'spine');
    }
  }
}
