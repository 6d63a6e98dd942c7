import { isInMainModule, isMasked } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import { packNumber } from '#config/packNumber';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { HalloweenController } from './HalloweenController';

/** Controller of the end page. If a reward is unclaimed, the page of the event opens when the end page has closed. */
@viewController('HalloweenEndViewController')
export class HalloweenEndViewController extends BaseViewController {
  get isDue(): boolean {
    const { rules } = this;
    const { startViewOpen = false, endViewOpen = true } = rules?.halloweenData ?? {};
    return rules?.isActivityEnd === true && rules.isRecordOfRun && rules.levelCanPlay && startViewOpen && !endViewOpen;
  }

  /**
   * Returns the percentage of players who have broken fewer pots, for the end page. It is only estimated from the
   * player's own number of broken pots.
   */
  getBeatPercentage(): number {
    const share = Math.min(1, (this.rules?.potsBeaten ?? 0) / Math.max(1, packNumber('potRecord')));
    return Math.floor(100 * Math.sin((share * 89 * Math.PI) / 180));
  }

  override viewDidDisappear(): void {
    if (this.rules?.canClaimReward) Entry.getController('HalloweenActivityViewController')?.showView();
  }

  private get rules(): HalloweenController | undefined {
    return Entry.getController('HalloweenController');
  }
}

registerPopup('HalloweenEndViewTask', {
  view: 'HalloweenEndViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => isInMainModule() && !isMasked() && (Entry.getController('HalloweenEndViewController')?.isDue ?? false),
});
