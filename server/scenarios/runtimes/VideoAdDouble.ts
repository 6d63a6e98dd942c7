import type { VideoAd } from '#hosts/mini/ads/VideoAd';

type Close = Parameters<NonNullable<VideoAd['onClose']>>[0];

/** Test double for the video ads of a runtime. A video is always available and plays until `close` is called. */
export class VideoAdDouble implements VideoAd {
  isPlaying = false;
  private hearLoad = () => {};
  private hearClose: Close = () => {};

  onLoad(hear: () => void): void {
    this.hearLoad = hear;
    this.load();
  }

  onClose(hear: Close): void {
    this.hearClose = hear;
  }

  load(): void {
    setTimeout(() => this.hearLoad());
  }

  show(): void {
    this.isPlaying = true;
  }

  close(isEnded: boolean): void {
    this.isPlaying = false;
    this.hearClose({ isEnded });
  }
}
