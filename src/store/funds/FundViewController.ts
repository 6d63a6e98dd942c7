import { playerLevel } from '#activity/playerLevel';
import { buy } from '#common/pay/buy';
import type { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { HotsellModel } from '#config/generated/models';
import type { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { i18nManager } from '#framework/i18nManager';
import { Logger } from '#framework/Logger';
import { trackEvent } from '#framework/trackEvent';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { EnPayPointType } from '#schema/pb';
import { type FundRow, wayTo } from './fundRows';

/** What the save remembers of a fund. */
export interface FundRecord {
  readonly isPaied?: boolean | undefined;
  gainRewards: string[];
}

/** What makes one fund another. */
export interface FundSettings {
  /** Its row of the table "hotsells". */
  readonly goods: string;
  readonly name: string;
  /** The key of how the player reads it, where orders call it otherwise. */
  readonly title?: string;
  /** Where the save keeps it, and that its ladder was shown once from end to end. */
  readonly record: 'growthFund' | 'lifelongLevelFund';
  readonly opened: 'openedGrowthFund' | 'openedLifelongFund';
  readonly getType: GetType;
  readonly redDot: RedDotType;
  /** Told to whoever taps a reward before the fund is his. */
  readonly tip: string;
  readonly rows: () => readonly FundRow[];
}

/** The rules of a fund: bought once, it gives something at every few levels. */
export abstract class FundViewController<V extends BaseView = BaseView> extends BaseViewController<V> {
  abstract readonly settings: FundSettings;
  maxCanGetModelOfNextModel: FundRow | undefined;

  abstract isCanShow(): boolean;
  abstract get showRedDot(): boolean;

  /** Somebody has pressed the button that buys it. */
  protected abstract trackBuyClick(): void;
  /** A reward was taken. */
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

  /** What its page shows of them. */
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

  /** The first row that the player has still to reach; the bar towards it grows. */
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
    return isReached(row) || !previous ? 1 : wayTo(row, previous, playerLevel());
  }

  async pay(): Promise<void> {
    const { goods: id, name, title } = this.settings;
    const price = this.goods?.price;
    if (price === undefined) {
      Logger.error(`The fund "${name}" has no price: "hotsells" has no row ${id}.`);
      return;
    }
    this.trackBuyClick();
    trackEvent('GiftClickBtn', { gift_id: id });
    await buy({ point: EnPayPointType.POINT_HOT_SELL, id, price, name, title: title && i18nManager.getLabel(title) });
  }

  /** True when the reward is the player's now; `closed` follows its box. */
  claim(row: FundRow, closed: () => void): boolean {
    const { record, settings } = this;
    if (!record?.isPaied) {
      TipsManager.instance?.show(settings.tip);
      return false;
    }
    if (!isReached(row) || this.isGetedById(row.id)) return false;
    const rewards = convertConfigPropsToPbDatas(row.gift);
    if (!rewards.length) {
      Logger.error(`The fund "${settings.name}" cannot pay row ${row.id}: there is no bundle "${row.gift}".`);
      return false;
    }
    record.gainRewards = [...record.gainRewards, row.id];
    FunctionsUtils.takeAndShowReward(rewards, settings.getType, undefined, closed);
    PlayerManager.sync();
    this.trackClaim(row);
    refreshRedDots(settings.redDot);
    return true;
  }
}

export const isReached = ({ level }: FundRow): boolean => playerLevel() >= level;
