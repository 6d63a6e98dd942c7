import { EventPageController } from '#activity/kit/EventPageController';
import type { Rect } from '#engine/math';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/trackEvent';
import { TipsManager } from '#framework/views/TipsManager';
import { waitAtMost } from '#framework/waitAtMost';
import type { HalloweenActivityView, PotGuide } from './HalloweenActivityView';
import type { HalloweenController } from './HalloweenController';
import { HalloweenStatus } from './HalloweenData';

/** Seconds for the server to say how the pot is; without it the page shows what was last known. */
const PATIENCE = 4;

/** Opens the pot; whoever takes part in nothing joins with it. */
@viewController('HalloweenActivityViewController')
export class HalloweenActivityViewController extends EventPageController<HalloweenActivityView> {
  /** A prize can still be fetched, and seen, on the day after. */
  protected override readonly until = () => this.rules?.hasReward || this.getView()?.isSettling === true;
  protected override readonly curtain = true;
  protected override readonly earned = 'here';
  private isOffered = false;

  protected get rules(): HalloweenController | undefined {
    return Entry.getController('HalloweenController');
  }

  /** `auto` when it opens by itself. */
  override showView(arg?: { readonly auto: 1 }, callback?: (controller: this) => void): void {
    this.isOffered = arg !== undefined;
    super.showView(arg, callback);
  }

  /** What is left of the pot falls to the others when play ends: whoever stands before it sees it burst. */
  override checkActivityClose(): void {
    const { rules } = this;
    const close = () => super.checkActivityClose();
    if (!this.isViewVisible || rules?.halloweenStatus !== HalloweenStatus.FIGHTING) close();
    else void waitAtMost(PATIENCE, 'The end of the pot', rules.match.look()).then(close);
  }

  getGuideBoundingBox(place: PotGuide, index?: number): Rect | undefined {
    return this.getView()?.getGuideBoundingBox(place, index);
  }

  protected override async checkReady(): Promise<boolean> {
    await waitAtMost(PATIENCE, 'News of the pot', this.rules?.comeToPot());
    const { halloweenData, rank = 1 } = this.rules ?? {};
    trackEvent('pinata_open', {
      trigger_type: this.isOffered ? 0 : 1,
      match_round: halloweenData?.joinCnt ?? 0,
      pinata_score: halloweenData?.score ?? 0,
      pinata_rank: rank,
      stick_num: this.rules?.getResourceCount() ?? 0,
    });
    // It opens all the same: what the server says later comes by itself.
    if (this.rules?.isPlayable && this.rules.halloweenStatus < HalloweenStatus.MATCHING)
      TipsManager.instance?.show('UI_internet_error');
    return true;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    HalloweenActivityViewController: HalloweenActivityViewController;
  }
}
