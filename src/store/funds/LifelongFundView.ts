/*
 * Binds the shared fund page to the lifelong fund and adds the sum of the claimed rebates. Opening
 * builds the page first and then stores that the player has seen it. A closed reward window
 * updates the sum and raises the claim event, to which the base page reacts with a delayed scroll.
 */
import { playerLevel } from '#activity/playerLevel';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { FundView } from './FundView';
import type { LifelongFundViewController } from './LifelongFundViewController';

@registerClass('LifelongFundView')
export class LifelongFundView extends FundView<LifelongFundViewController> {
  protected readonly boughtEvent = EventName.UP_LIFELONG_FUND;
  protected readonly claimedEvent = EventName.LIFELONG_FUND_AWARDS_COMPLETE;

  override viewPrefabDirectory(): string {
    return 'remote/-views/lifelongfund';
  }

  override onOpen(): void {
    this.fund?.track('lifelongfund_open');
    super.onOpen();
    // The red dot of an unpaid fund depends on this flag, so it must be set before the refresh.
    this.fund?.recordSeen();
    this.refreshDot();
  }

  protected override onBought(): void {
    this.fund?.trackGrowthFundBuied();
    super.onBought();
  }

  protected override showOffer(): void {
    super.showOffer();
    this.setText('value', this.fund?.getRebatAmount() ?? '0');
  }

  protected onRewardClosed(): void {
    trackEvent('lifelongfund_gift_get', { lifelongfund_level: playerLevel() });
    // The claim event only scrolls the page, so the sum is updated here.
    this.setText('value', this.fund?.getRebatAmount() ?? '0');
    Entry.getManager(EventManager)?.dispatchEvent(EventName.LIFELONG_FUND_AWARDS_COMPLETE);
  }
}
