import type { VideoAd } from '#hosts/mini/ads/VideoAd';

type CloseListener = Parameters<NonNullable<VideoAd['onClose']>>[0];

/** Test double for the video ads of a runtime. A video is always available and plays until `close` is called. */
export class VideoAdDouble implements VideoAd {
  isPlaying = false;
  private loadListener = () => {};
  private closeListener: CloseListener = () => {};

  onLoad(listener: () => void): void {
    this.loadListener = listener;
    this.load();
  }

  onClose(listener: CloseListener): void {
    this.closeListener = listener;
  }

  load(): void {
    setTimeout(() => this.loadListener());
  }

  show(): void {
    this.isPlaying = true;
  }

  close(isEnded: boolean): void {
    this.isPlaying = false;
    this.closeListener({ isEnded });
  }
}
