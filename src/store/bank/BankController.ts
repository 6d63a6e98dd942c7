import { playerLevel } from '#activity/playerLevel';
import { PlayerPayTagManager } from '#common/pay/PlayerPayTagManager';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { BankModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { BaseController } from '#framework/BaseController';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { TimerManager } from '#framework/TimerManager';
import { trackEvent } from '#framework/trackEvent';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { type BankData, BankSchema, type RewardItem } from '#schema/pb';
import { firstLevelFor, getLevelConfig, getMaxLevel, getMinLevel, isFull, progressOf, savingsFor } from './savings';

/** What "bank_progress_update" tells of an order; without it the bank has changed otherwise. */
export interface BankProgressInfo {
  readonly showWindow: boolean;
  readonly showBankView: boolean;
  /** Where the order was, in the world. */
  readonly startPosition: Point;
  /** This order has filled the bank. */
  readonly isFirstLimit: boolean;
}

/**
 * The rules of the piggy bank: each order puts diamonds into it, and whoever buys it gets what it holds. It begins anew
 * each week, one level higher or lower by whether the last one was bought. The orders feed it, its screens ask it.
 */
@registerClass('BankController')
export class BankController extends BaseController {
  private wasPresent = false;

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

  /** In yuan. */
  get price(): number {
    return this.userBankData?.configData?.price ?? 0;
  }

  /** The bank opens on Monday morning. */
  get activityStartTime(): number {
    return TickManager.weekStartTime() + packNumber('bankOpens');
  }

  get activityOverTime(): number {
    return TickManager.weekEndTime();
  }

  /** Diamonds can be saved now. */
  canShow(): boolean {
    return this.canJoinActivity() && this.hadJoinActivity() && !this.hadPayMaxLevel();
  }

  /** There is something to see: also a bought bank, whatever has become of its week. */
  isPresent(): boolean {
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

  /** Joins the week as soon as that is possible. */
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

  /** An order is done: on any board, with the sum of its stars. `later` tells of it when the player is to see it. */
  tryAddScore(stars: number, startWorldPoint: Point, later = (tell: () => void): void => tell()): void {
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
    later(() => dispatch(EventName.BANK_PROGRESS_UPDATE, info));
  }

  /** A paid bank has arrived: it waits here until the player cracks it. */
  onBankBuy(rewards: readonly RewardItem[]): void {
    const bank = this.userBankData;
    if (!bank) throw new Error('A bought bank has come before there is a save to keep it.');
    const { id = '', level = 0 } = bank.configData ?? {};
    bank.lastPayLevel = level;
    const next = getLevelConfig(Math.min(level + 1, getMaxLevel())) ?? getLevelConfig(getMaxLevel());
    if (next) setLevel(bank, next);
    bank.rewards = [...rewards, ...bank.rewards];
    dispatch(EventName.BANK_BUY_SUCC);
    dispatch(EventName.BANK_PROGRESS_UPDATE);
    trackEvent('bank_buy', { bank_num: rewards.reduce((sum, { amount }) => sum + amount, 0), grade_id: id });
  }

  /** False when it was fetched before. */
  takeBankReward(reward: RewardItem): boolean {
    const bank = this.userBankData;
    // By what it holds: the save, and all objects in it, may have been replaced while the pig was on the screen.
    const index = bank?.rewards.findIndex((each) => isSame(each, reward)) ?? -1;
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

  /** The level that was bought last, or one below that which was not; some levels lead back to the first one. */
  private nextWeeksLevel({ configData, lastPayLevel = 0 }: BankData): BankModel | undefined {
    const level = configData?.level ?? 0;
    if ((getLevelConfig(level)?.switch ?? 0) <= 0) return this.firstLevel();
    const next = lastPayLevel > 0 ? lastPayLevel : Math.max(level - 1, getMinLevel());
    return getLevelConfig(next) ?? getLevelConfig(getMinLevel());
  }

  private tick(): void {
    this.checkRefresh();
    const isPresent = this.isPresent();
    if (isPresent === this.wasPresent) return;
    this.wasPresent = isPresent;
    dispatch(EventName.UPDATE_BUTTONS);
    // Its cell among the orders comes and goes with it.
    dispatch(EventName.BANK_PROGRESS_UPDATE);
  }
}

/** The rules read this copy: a changed table counts from the next level on. */
function setLevel(bank: BankData, row: BankModel): void {
  bank.configData = make(BankSchema, row);
}

const isSame = (one: RewardItem, other: RewardItem): boolean =>
  one.type === other.type && one.itemId === other.itemId && one.amount === other.amount;

declare module '#framework/Controllers' {
  interface Controllers {
    BankController: BankController;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.BANK_PROGRESS_UPDATE]: BankProgressInfo | undefined;
    [EventName.BANK_BUY_SUCC]: undefined;
  }
}
