/*
 * Binds the shared fund page to the growth fund by supplying its events, prefab folder and
 * reports. The bought event makes the base page refresh its rows and the offer. Closing the reward
 * window raises the claim event, which this page also listens to and answers with a delayed scroll
 * to the next reward.
 */
import { playerLevel } from '#activity/playerLevel';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { FundView } from './FundView';
import type { GrowthFundViewController } from './GrowthFundViewController';

@registerClass('GrowthFundView')
export class GrowthFundView extends FundView<GrowthFundViewController> {
  protected readonly boughtEvent = EventName.UP_GROWTH_FUND;
  protected readonly claimedEvent = EventName.GROWTH_FUND_AWARDS_COMPLETE;

  override viewPrefabDirectory(): string {
    return 'remote/-views/growthfund';
  }

  override onOpen(): void {
    trackEvent('growfund_open', { user_level: playerLevel() });
    super.onOpen();
  }

  protected override onBought(): void {
    this.fund?.trackGrowthFundBuied();
    super.onBought();
  }

  protected onRewardClosed(): void {
    const events = Entry.getManager(EventManager);
    events?.dispatchEvent(EventName.GROWTH_FUND_AWARDS_COMPLETE);
    // The finish window and the button update follow only when no row is left to claim.
    if (!this.fund?.hasGetedAll()) return;
    Entry.getController('FinishGrowViewController')?.showView();
    events?.dispatchEvent(EventName.UPDATE_BUTTONS);
  }
}
