import type { VideoAd } from '#hosts/mini/ads/VideoAd';

type Close = Parameters<NonNullable<VideoAd['onClose']>>[0];

/** The double of a runtime's place for videos: one is always there, and plays until `close`. */
export class Videos implements VideoAd {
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
