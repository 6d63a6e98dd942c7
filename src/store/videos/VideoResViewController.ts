import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import type { VideoResView } from './VideoResView';

export interface TicketOffer {
  /**
   * Called with true if the player used a ticket, and with false if they want to watch the video. Not called if they
   * close the window.
   */
  readonly closeCall: (used: boolean) => void;
  readonly adSpot: RewardAdSpot;
}

/** Asks whether the player wants to use a ticket instead of watching a video. */
@viewController('VideoResViewController')
export class VideoResViewController extends BaseViewController<VideoResView> {
  showVideoView(closeCall: TicketOffer['closeCall'], adSpot: RewardAdSpot): void {
    this.showView({ closeCall, adSpot } satisfies TicketOffer);
  }
}
