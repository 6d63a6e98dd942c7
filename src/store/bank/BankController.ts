import { playerLevel } from '#activity/playerLevel';
import { PlayerPayTagManager } from '#common/pay/PlayerPayTagManager';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { BankModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { TimerManager } from '#framework/time/TimerManager';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { type BankData, BankSchema, type RewardItem } from '#schema/pb';
import { firstLevelFor, getLevelConfig, getMaxLevel, getMinLevel, isFull, progressOf, savingsFor } from './savings';

/**
 * Data of the event `BANK_PROGRESS_UPDATE` after an order. The event has no data if the piggy bank has changed for
 * another reason.
 */
export interface BankProgressInfo {
  readonly showWindow: boolean;
  readonly showBankView: boolean;
  /** World position of the order. */
  readonly startPosition: Point;
  /** True if this order has filled the piggy bank. */
  readonly isFirstLimit: boolean;
}

/**
 * The rules of the piggy bank. Orders add diamonds to it, and players who buy it get these diamonds.
 * Each week starts with a new, empty piggy bank.
 */
@registerClass('BankController')
export class BankController extends BaseController {
  private wasAvailable = false;

  override onGameStart(): void {
    this.tick();
    Entry.getManager(TimerManager)?.loopCall(1, 1, () => this.tick());
  }

  get userBankData(): BankData | undefined {
    return PlayerManager.instance?.userData.activityData.bankData;
  }

  get bankValue(): number {
    return this.userBankData?.value ?? 0;
  }

  get limitScore(): number {
    return this.userBankData?.configData?.limitScore ?? 0;
  }

  /** Price in yuan. */
  get price(): number {
    return this.userBankData?.configData?.price ?? 0;
  }

  /** Unix time in seconds at which the piggy bank starts, on Monday morning. */
  get activityStartTime(): number {
    return TickManager.weekStartTime() + packNumber('bankOpens');
  }

  get activityOverTime(): number {
    return TickManager.weekEndTime();
  }

  /** True if the player currently has a piggy bank that orders can fill, even if it is already full. */
  canShow(): boolean {
    return this.canJoinActivity() && this.hadJoinActivity() && !this.hadPayMaxLevel();
  }

  /** True if the piggy bank is active, or if the player has bought a pig and not broken it yet. */
  isAvailable(): boolean {
    return this.canShow() || this.canTakeReward();
  }

  canTakeReward(): boolean {
    return Boolean(this.userBankData?.rewards.length);
  }

  getProgress(): number {
    return this.userBankData ? progressOf(this.userBankData) : 0;
  }

  getCountdownTime(): number {
    const now = TickManager.timestamp;
    return now < this.activityStartTime ? 0 : Math.max(0, this.activityOverTime - now);
  }

  /** Starts this week's piggy bank if it has not started yet. */
  checkRefresh(): void {
    const bank = this.userBankData;
    if (!bank || !this.canJoinActivity() || this.hadJoinActivity()) return;
    const level = bank.joinTime ? this.nextWeeksLevel(bank) : this.firstLevel();
    if (!level) return;
    setLevel(bank, level);
    Object.assign(bank, { value: 0, lastPayLevel: 0, joinTime: TickManager.timestamp });
    dispatch(EventName.BANK_PROGRESS_UPDATE);
    trackEvent('new_bank', { grade_id: level.id });
  }

  /**
   * Adds the diamonds for an order. `stars` is the sum of its stars. `runLater` delays the animation until the player
   * can see it.
   */
  tryAddScore(stars: number, startWorldPoint: Point, runLater = (callback: () => void): void => callback()): void {
    const bank = this.userBankData;
    if (!bank?.configData || !this.canShow()) return;
    const wasFull = isFull(bank);
    bank.value = Math.min(this.bankValue + savingsFor(stars, bank.configData), this.limitScore);
    const info = {
      showWindow: true,
      showBankView: !bank.autoShow || isFull(bank),
      startPosition: startWorldPoint,
      isFirstLimit: !wasFull && isFull(bank),
    };
    runLater(() => dispatch(EventName.BANK_PROGRESS_UPDATE, info));
  }

  /** Stores the diamonds of a purchase until the player breaks the pig. */
  onBankBuy(rewards: readonly RewardItem[]): void {
    const bank = this.userBankData;
    if (!bank) throw new Error('A paid piggy bank has arrived, but no save is loaded.');
    const { id = '', level = 0 } = bank.configData ?? {};
    bank.lastPayLevel = level;
    const next = getLevelConfig(Math.min(level + 1, getMaxLevel())) ?? getLevelConfig(getMaxLevel());
    if (next) setLevel(bank, next);
    bank.rewards = [...rewards, ...bank.rewards];
    dispatch(EventName.BANK_BUY_SUCC);
    dispatch(EventName.BANK_PROGRESS_UPDATE);
    trackEvent('bank_buy', { bank_num: rewards.reduce((sum, { amount }) => sum + amount, 0), grade_id: id });
  }

  /** Grants the diamonds of a broken pig. Returns false if they were granted before. */
  takeBankReward(reward: RewardItem): boolean {
    const bank = this.userBankData;
    // Compares the contents and not the objects, because the window has a copy of the rewards.
    const index = bank?.rewards.findIndex((each) => isSameReward(each, reward)) ?? -1;
    if (!bank || index < 0) return false;
    bank.rewards = bank.rewards.toSpliced(index, 1);
    FunctionsUtils.takeAndForceSyncPbRewards([reward], GetType.Bank);
    return true;
  }

  private canJoinActivity(): boolean {
    const now = TickManager.timestamp;
    const isWeek = now >= this.activityStartTime && now <= this.activityOverTime;
    return isWeek && playerLevel() >= packNumber('bankLevel') && SDKManager.Pay.hasPay;
  }

  private hadJoinActivity(): boolean {
    return (this.userBankData?.joinTime ?? 0) >= this.activityStartTime;
  }

  private hadPayMaxLevel(): boolean {
    return (this.userBankData?.lastPayLevel ?? 0) >= getMaxLevel();
  }

  private firstLevel(): BankModel | undefined {
    return firstLevelFor(PlayerPayTagManager.userPayTag);
  }

  /**
   * Returns the piggy bank's level for a new week: the last level that the player bought in the old week. Without a
   * purchase, one level lower if possible.
   * If the column `switch` is 0 for the old level, returns `firstLevel()`.
   */
  private nextWeeksLevel({ configData, lastPayLevel = 0 }: BankData): BankModel | undefined {
    const level = configData?.level ?? 0;
    if ((getLevelConfig(level)?.switch ?? 0) <= 0) return this.firstLevel();
    const next = lastPayLevel > 0 ? lastPayLevel : Math.max(level - 1, getMinLevel());
    return getLevelConfig(next) ?? getLevelConfig(getMinLevel());
  }

  private tick(): void {
    this.checkRefresh();
    const isAvailable = this.isAvailable();
    if (isAvailable === this.wasAvailable) return;
    this.wasAvailable = isAvailable;
    dispatch(EventName.UPDATE_BUTTONS);
    // Adds or removes the piggy bank in the order bar.
    dispatch(EventName.BANK_PROGRESS_UPDATE);
  }
}

/** Copies the settings of a level into the save. Later changes of the table have no effect until the next call. */
function setLevel(bank: BankData, row: BankModel): void {
  bank.configData = make(BankSchema, row);
}

const isSameReward = (one: RewardItem, other: RewardItem): boolean =>
  one.type === other.type && one.itemId === other.itemId && one.amount === other.amount;

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.BANK_PROGRESS_UPDATE]: BankProgressInfo | undefined;
  }
}
