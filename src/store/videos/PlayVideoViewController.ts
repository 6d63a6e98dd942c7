import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { PlayVideoView } from './PlayVideoView';

export interface PlayVideo {
  readonly onStart: () => void;
  readonly watched: () => void;
}

/** Window with a countdown, which replaces a video ad. */
@viewController('PlayVideoViewController')
export class PlayVideoViewController extends BaseViewController<PlayVideoView> {
  /** Returns true if the player stayed until the end. Returns false immediately if the window is already open. */
  async play(onStart: () => void): Promise<boolean> {
    if (this.isViewVisible) return false;
    let isWatched = false;
    const watched = (): void => {
      isWatched = true;
    };
    await showAndWait(this, { onStart, watched } satisfies PlayVideo);
    return isWatched;
  }
}
