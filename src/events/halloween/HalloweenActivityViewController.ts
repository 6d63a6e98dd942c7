import { EventPageController } from '#activity/kit/pages/EventPageController';
import type { Rect } from '#engine/math';
import { waitAtMost } from '#framework/async/waitAtMost';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TipsManager } from '#framework/views/TipsManager';
import type { HalloweenActivityView, TutorialTarget } from './HalloweenActivityView';
import type { HalloweenController } from './HalloweenController';
import { HalloweenStatus } from './HalloweenData';

/** Maximum number of seconds to wait for the server when the page opens, or when play ends while the page is open. */
const RESPONSE_TIMEOUT_SECONDS = 4;

/** Opens the page of the Halloween event. Before that, tries to join a match and to load the state of the pot. */
@viewController('HalloweenActivityViewController')
export class HalloweenActivityViewController extends EventPageController<HalloweenActivityView> {
  /** After play has ended, the page can be visited only until the last reward was claimed and shown. */
  protected override readonly until = () => this.rules?.hasReward || this.getView()?.isSettling === true;
  protected override readonly curtain = true;
  protected override readonly earningBoard = 'here';
  private isOpenedAutomatically = false;

  protected get rules(): HalloweenController | undefined {
    return Entry.getController('HalloweenController');
  }

  /** `arg` marks an automatic opening. It is only used in a report. */
  override showView(arg?: { readonly auto: 1 }, callback?: (controller: this) => void): void {
    this.isOpenedAutomatically = arg !== undefined;
    super.showView(arg, callback);
  }

  /**
   * Closes the page if the event can no longer be visited. During a match, first loads the result: when play ends,
   * simulated players break the pot, and the page shows the explosion.
   */
  override checkActivityClose(): void {
    const { rules } = this;
    const close = () => super.checkActivityClose();
    if (!this.isViewVisible || rules?.halloweenStatus !== HalloweenStatus.FIGHTING) close();
    else
      void waitAtMost(RESPONSE_TIMEOUT_SECONDS, 'The final state of the pot', rules.match.updatePlayers()).then(close);
  }

  getGuideBoundingBox(target: TutorialTarget, index?: number): Rect | undefined {
    return this.getView()?.getGuideBoundingBox(target, index);
  }

  protected override async checkReady(): Promise<boolean> {
    await waitAtMost(RESPONSE_TIMEOUT_SECONDS, 'The state of the pot', this.rules?.joinAndRefresh());
    const { halloweenData, rank = 1 } = this.rules ?? {};
    trackEvent('pinata_open', {
      trigger_type: this.isOpenedAutomatically ? 0 : 1,
      match_round: halloweenData?.joinCnt ?? 0,
      pinata_score: halloweenData?.score ?? 0,
      pinata_rank: rank,
      stick_num: this.rules?.getResourceCount() ?? 0,
    });
    // If the player could not join a match, a message is shown, and the page opens anyway.
    if (this.rules?.isPlayable && this.rules.halloweenStatus < HalloweenStatus.MATCHING)
      TipsManager.instance?.show('UI_internet_error');
    return true;
  }
}
