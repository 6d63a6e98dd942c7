import { PlayerManager } from '#data/PlayerManager';
import type { SpineData } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { BaseViewController } from '#framework/views/BaseViewController';
import { buildSettings } from '#platform/buildSettings';
import type { SpecialVideoView } from './SpecialVideoView';

/** What the controller needs to play a film. */
interface FilmPlayer {
  /** Resolves when the animation has ended. */
  playAnimation(film: SpineData): Promise<void>;
  /**
   * Plays a video from a server. Resolves when it has ended, with false if it could not be played. Returns undefined if
   * the runtime cannot play videos.
   */
  playVideo(url: string): Promise<boolean> | undefined;
}

/**
 * Shows four short films, which are unlocked at certain player levels. They are videos on the video server. Without such
 * a server, the game plays its own films, which are skeleton animations.
 */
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

  /** Address of the film on the video server. "" if there is no such film or no video server. */
  videoPathAt(index: number): string {
    const [name, { videoHost }] = [this.videoName[index], buildSettings];
    return name && videoHost ? `${videoHost}/ormelMerge/videos/${name}.mp4` : '';
  }

  /** Plays a film. Resolves when it has ended, with false if it could not be played. */
  async playVideoAt(index: number, player: FilmPlayer): Promise<boolean> {
    const name = this.videoName[index];
    if (!name) return false;
    const url = this.videoPathAt(index);
    const video = url ? player.playVideo(url) : undefined;
    return video ?? this.playAnimation(`remote/-views/special/spine/film${name}`, player);
  }

  private async playAnimation(path: string, player: FilmPlayer): Promise<boolean> {
    try {
      const film = await Entry.getManager(AssetsManager)?.loadSpineAsync(path);
      if (film) await player.playAnimation(film);
      return film !== undefined;
    } catch (error) {
      Logger.warn(`The film "${path}" could not be played.`, error);
      return false;
    } finally {
      Entry.getManager(AssetsManager)?.releaseAsset(path, 'spine');
    }
  }
}
