/*
 * Supplies the growth fund's settings to the shared purchase and claim rules, and decides when the
 * fund is offered and when its red dot shows. Both answers are worked out from the save at each
 * call, so a claim or a new level counts at once.
 */
import { playerLevel } from '#activity/playerLevel';
import { RedDotType } from '#common/redDots/RedDotType';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { registerClass } from '#framework/classes/registry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { SDKManager } from '#platform/SDKManager';
import { type FundSettings, FundViewController } from './FundViewController';
import { type FundRow, growthRows } from './fundRows';
import type { GrowthFundView } from './GrowthFundView';

const settings: FundSettings = {
  goods: '170012',
  name: '成长基金',
  record: 'growthFund',
  opened: 'openedGrowthFund',
  getType: GetType.GrowthFund,
  redDot: RedDotType.GrowFund,
  tip: 'UI_growfund_tip',
  rows: growthRows,
};

/**
 * Sells the growth fund: the player buys it once and gets rewards at lower player levels. The fund is offered until all
 * of its rewards are claimed.
 */
@registerClass('GrowthFundViewController')
export class GrowthFundViewController extends FundViewController<GrowthFundView> {
  readonly settings = settings;

  /**
   * Before the purchase, the dot only invites the player to open the page once. Afterwards it
   * shows while a reached row is unclaimed.
   */
  get showRedDot(): boolean {
    return this.isPaied ? this.getMinUnGetIndex() >= 0 : !this.hasOpened;
  }

  /**
   * The purchase alone doesn't hide the fund, because a buyer still needs the page to claim the
   * rewards.
   */
  isCanShow(): boolean {
    return !this.hasGetedAll() && playerLevel() >= packNumber('growthFundLevel') && SDKManager.Pay.hasPay;
  }

  trackGrowthFundBuied(): void {
    trackEvent('growfund_buy', { user_level: playerLevel() });
  }

  protected trackBuyClick(): void {
    trackEvent('growfund_btn', { user_level: playerLevel() });
  }

  protected override trackClaim({ id }: FundRow): void {
    trackEvent('growfund_finish', { id });
  }
}
