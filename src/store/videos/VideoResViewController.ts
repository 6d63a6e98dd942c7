import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import type { VideoResView } from './VideoResView';

export interface TicketOffer {
  /** True when a ticket was spent, false when the player would rather watch. Never called when he does neither. */
  readonly closeCall: (used: boolean) => void;
  readonly adSpot: RewardAdSpot;
}

/** Asks players with tickets whether one shall take the place of a video. */
@viewController('VideoResViewController')
export class VideoResViewController extends BaseViewController<VideoResView> {
  showVideoView(closeCall: TicketOffer['closeCall'], adSpot: RewardAdSpot): void {
    this.showView({ closeCall, adSpot } satisfies TicketOffer);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    VideoResViewController: VideoResViewController;
  }
}
