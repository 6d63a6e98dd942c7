import { playerLevel } from '#activity/playerLevel';
import { buy } from '#common/pay/buy';
import type { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { HotsellModel } from '#config/generated/models';
import type { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { EnPayPointType } from '#schema/pb';
import { type FundRow, progressTo } from './fundRows';

/** Purchase and claimed rewards of a fund. */
export interface FundRecord {
  readonly isPaied?: boolean | undefined;
  gainRewards: string[];
}

/** What differs between the funds: goods, texts, fields of the save, and rewards. */
export interface FundSettings {
  /** Id of the fund's row in the table "hotsells". */
  readonly goods: string;
  readonly name: string;
  /** Text key of the name in the payment window. If undefined, `name` is shown. */
  readonly title?: string;
  /** Field of the save that contains the purchase and the claimed rewards. */
  readonly record: 'growthFund' | 'lifelongLevelFund';
  readonly opened: 'openedGrowthFund' | 'openedLifelongFund';
  readonly getType: GetType;
  readonly redDot: RedDotType;
  /** Text key of the message for players who claim a reward before buying the fund. */
  readonly tip: string;
  readonly rows: () => readonly FundRow[];
}

/** The rules of a fund. The player buys it once and gets rewards at certain player levels. */
export abstract class FundViewController<V extends BaseView = BaseView> extends BaseViewController<V> {
  abstract readonly settings: FundSettings;
  maxCanGetModelOfNextModel: FundRow | undefined;

  abstract isCanShow(): boolean;
  abstract get showRedDot(): boolean;

  protected abstract trackBuyClick(): void;
  /** Reports a claimed reward. Does nothing by default. */
  protected trackClaim(_row: FundRow): void {}

  get record(): FundRecord | undefined {
    return PlayerManager.instance?.userData.shopData[this.settings.record];
  }

  get hasOpened(): boolean {
    return PlayerManager.instance?.userData.playerData[this.settings.opened] ?? false;
  }

  set hasOpened(opened: boolean) {
    const player = PlayerManager.instance?.userData.playerData;
    if (player) player[this.settings.opened] = opened;
  }

  get rows(): readonly FundRow[] {
    return this.settings.rows();
  }

  /** The rows that the page shows. All rows by default. */
  get shownRows(): readonly FundRow[] {
    return this.rows;
  }

  get isPaied(): boolean {
    return this.record?.isPaied ?? false;
  }

  get goods(): HotsellModel | undefined {
    return HotsellModel.getModelById(this.settings.goods);
  }

  hasGetedAll(): boolean {
    return this.isPaied && this.rows.every(({ id }) => this.isGetedById(id));
  }

  isGetedById(id: string): boolean {
    return this.record?.gainRewards.includes(id) ?? false;
  }

  getMinUnGetIndex(): number {
    return this.rows.findIndex((row) => isReached(row) && !this.isGetedById(row.id));
  }

  getMaxGetedIndex(): number {
    return this.rows.findLastIndex((row) => isReached(row) && this.isGetedById(row.id));
  }

  /** Finds the row that the player reaches next. Only this row shows partial progress. */
  upMaxCanGetModelOfNextModel(): void {
    const { rows } = this;
    const last = rows.findLastIndex(isReached);
    this.maxCanGetModelOfNextModel = last < 0 ? undefined : rows[last + 1];
  }

  getAllExpProgressByIndex(index: number): number {
    const { rows } = this;
    const row = rows[index];
    const previous = rows[index - 1];
    if (!row) return 0;
    return isReached(row) || !previous ? 1 : progressTo(row, previous, playerLevel());
  }

  async pay(): Promise<void> {
    const { goods: id, name, title } = this.settings;
    const price = this.goods?.price;
    if (price === undefined) {
      Logger.error(`The fund "${name}" has no price, because the table "hotsells" has no row ${id}.`);
      return;
    }
    this.trackBuyClick();
    trackEvent('GiftClickBtn', { gift_id: id });
    await buy({ point: EnPayPointType.POINT_HOT_SELL, id, price, name, title: title && i18nManager.getLabel(title) });
  }

  /**
   * Grants the reward of a row. Returns false if it can't be claimed. `onClose` is called when the reward window has
   * closed.
   */
  claim(row: FundRow, onClose: () => void): boolean {
    const { record, settings } = this;
    if (!record?.isPaied) {
      TipsManager.instance?.show(settings.tip);
      return false;
    }
    if (!isReached(row) || this.isGetedById(row.id)) return false;
    const rewards = convertConfigPropsToPbDatas(row.gift);
    if (!rewards.length) {
      Logger.error(
        `The fund "${settings.name}" can't grant row ${row.id}, because the reward bundle "${row.gift}" is missing.`,
      );
      return false;
    }
    record.gainRewards = [...record.gainRewards, row.id];
    FunctionsUtils.takeAndShowReward(rewards, settings.getType, undefined, onClose);
    PlayerManager.sync();
    this.trackClaim(row);
    refreshRedDots(settings.redDot);
    return true;
  }
}

export const isReached = ({ level }: FundRow): boolean => playerLevel() >= level;
