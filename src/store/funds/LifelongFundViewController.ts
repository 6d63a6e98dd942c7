import { playerLevel } from '#activity/playerLevel';
import { RedDotType } from '#common/redDots/RedDotType';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { SDKManager } from '#platform/SDKManager';
import { type FundSettings, FundViewController } from './FundViewController';
import { type FundRow, lifelongRows } from './fundRows';
import type { LifelongFundView } from './LifelongFundView';

const settings: FundSettings = {
  goods: '170016',
  name: '终身陪伴基金',
  title: 'lifelong_fund',
  record: 'lifelongLevelFund',
  opened: 'openedLifelongFund',
  getType: GetType.Lifelongfund,
  redDot: RedDotType.Lifelongfund,
  tip: 'UI_lifelongFund_tip',
  rows: lifelongRows,
};
/**
 * Preference key. The value is true if the player has opened the page of this fund today. The daily reset clears it.
 */
const SEEN_KEY = 'lifelongFund';

/**
 * Sells the lifelong fund: the player buys it once and gets rewards at higher player levels. It is usually offered
 * after the growth fund.
 */
@registerClass('LifelongFundViewController')
export class LifelongFundViewController extends FundViewController<LifelongFundView> {
  readonly settings = settings;

  get showRedDot(): boolean {
    return this.isPaied ? this.getMinUnGetIndex() >= 0 : !PrefUtils.getBool(SEEN_KEY) && this.isCanShow();
  }

  override onGameStart(): void {
    if (this.isCanShow()) trackEvent('lifelongfund_icon_see');
  }

  override getMaxGetedIndex(): number {
    return Math.max(super.getMaxGetedIndex(), 0);
  }

  /**
   * True if the fund is offered. The player must have reached a certain level.
   * Players who have bought the growth fund must have claimed all of its rewards. Other players must have spent a
   * certain amount of money.
   */
  isCanShow(): boolean {
    if (!SDKManager.Pay.hasPay || playerLevel() < packNumber('lifelongFundLevel')) return false;
    const growth = Entry.getController('GrowthFundViewController');
    if (growth?.hasGetedAll()) return true;
    const spent = Entry.getManager('PlayerPayTagManager')?.rechargeAmount ?? 0;
    return !growth?.isPaied && spent >= packNumber('lifelongFundSpent');
  }

  /**
   * The rows up to the next milestone. The rows after it become visible when the player reaches the level of this
   * milestone.
   */
  override get shownRows(): readonly FundRow[] {
    const { rows } = this;
    const gate = rows.findIndex(({ isMilestone, level }) => isMilestone && level > playerLevel());
    return gate < 0 ? rows : rows.slice(0, gate + 1);
  }

  getRebatAmount(): string {
    return String(this.rows.reduce((sum, { id, rebate }) => sum + (this.isGetedById(id) ? rebate : 0), 0));
  }

  recordSeen(): void {
    PrefUtils.setBool(SEEN_KEY, true);
  }

  trackGrowthFundBuied(): void {
    this.track('lifelongfund_buy');
  }

  protected trackBuyClick(): void {
    this.track('lifelongfund_btn');
  }

  track(event: string): void {
    const hasGrowth = Entry.getController('GrowthFundViewController')?.isPaied;
    trackEvent(event, { user_level: playerLevel(), growfund_buy_type: hasGrowth ? '1' : '2' });
  }
}
