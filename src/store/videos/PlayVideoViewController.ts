import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { PlayVideoView } from './PlayVideoView';

export interface PlayVideo {
  readonly began: () => void;
  readonly watched: () => void;
}

/** Shows what takes the place of a video where there is no advertiser. */
@viewController('PlayVideoViewController')
export class PlayVideoViewController extends BaseViewController<PlayVideoView> {
  /** True when the player stayed to the end. One at a time: another one is not watched. */
  async play(began: () => void): Promise<boolean> {
    if (this.isViewVisible) return false;
    let isWatched = false;
    const watched = (): void => {
      isWatched = true;
    };
    await showAndWait(this, { began, watched } satisfies PlayVideo);
    return isWatched;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    PlayVideoViewController: PlayVideoViewController;
  }
}
