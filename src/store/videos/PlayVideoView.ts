/*
 * Counts down from five seconds and reports to the caller when the countdown starts and when it
 * has run out.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import type { PlayVideo } from './PlayVideoViewController';

const VIDEO_SECONDS = 5;

@registerClass('PlayVideoView')
export class PlayVideoView extends BaseView<'remote/-views/video/play_video_view'> {
  private video: PlayVideo | undefined;
  private secondsLeft = 0;

  override onInit(): void {
    this.loopCall(1, 1, () => this.tick());
  }

  override onOpen(video: PlayVideo): void {
    this.video = video;
    this.secondsLeft = VIDEO_SECONDS;
    this.showLeft();
    video.onStart();
  }

  override onClose(): void {
    this.video = undefined;
  }

  private tick(): void {
    // Nothing is counted before the window has opened or while it is closing, so `watched` is not
    // called for a player who leaves early.
    if (!this.video || this.isClosing) return;
    this.secondsLeft--;
    this.showLeft();
    if (this.secondsLeft > 0) return;
    // Must come before hiding, because `play` returns its result once the window has closed.
    this.video.watched();
    this.viewController?.hideView();
  }

  private showLeft(): void {
    this.setText('seconds', String(Math.max(0, this.secondsLeft)));
  }
}
