import { Logger } from '#framework/host/Logger';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import { BornActionResult, ProduceItemState } from '../items/ItemDefine';
import type { ProduceItem } from '../items/ProduceItem';
import { BoardFuncHelper } from '../registry/BoardFuncHelper';
import type { ItemConsumer, ProduceContext } from './Operator';

/** True if the producer may start a refill. Can also be a function that returns this. */
export type RecoverFlag = boolean | (() => boolean);

/**
 * If a refill ended more than this many seconds ago, the device was probably asleep. The refills of this time are then
 * added, too.
 */
const MIN_SLEEP_SECONDS = 60;

/** The stock of a producer. Productions take items from it, and refills add items until it is full. */
export class ProduceItemConsumer implements ItemConsumer {
  private isTicking = false;

  constructor(
    readonly item: ProduceItem,
    private readonly _recoverFlag: RecoverFlag = true,
  ) {}

  get canRecover(): boolean {
    return typeof this._recoverFlag === 'function' ? this._recoverFlag() : this._recoverFlag;
  }

  satisfy(context: ProduceContext): boolean {
    return this.item.canProduce || this.isFree(context);
  }

  consume(context: ProduceContext): void {
    if (this.isFree(context)) return;
    const { itemConfig } = this.item;
    const doubled = !context.excludeDoubleBet && itemConfig && itemConfig.energyUse > 0;
    const units = doubled ? BoardFuncHelper.getEnergyCostFor(itemConfig.id) : 1;
    for (let unit = 0; unit < units; unit++) this.item.minusOneProduceCount();
  }

  reason(): BornActionResult {
    return BornActionResult.ItemNoStore;
  }

  recover(): void {
    if (!this.canStart || !this.canRecover) return;
    Logger.debug(`Start recover ${this.item.itemId} interval: ${this.item.currentCdTime}.`);
    this.startCoolDown();
  }

  unlock(): void {
    if (!this.canStart) return;
    Logger.debug(`Start unlock ${this.item.itemId} interval: ${this.item.currentCdTime}.`);
    this.startCoolDown();
  }

  /** Continues a refill that has already begun, even if `canRecover` is false. */
  resume(): void {
    if (this.canStart) this.startCoolDown();
  }

  stop(): void {
    if (!this.isTicking) return;
    this.isTicking = false;
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.onTickTok, this);
  }

  speedUp(seconds: number): void {
    const { item } = this;
    if (!item.isValid || item.produceState !== ProduceItemState.Cool || item.isStoreReachMax) return;
    Logger.debug(`Speed up ${item.itemId} interval: ${seconds}.`);
    const end = item.endCoolTimestamp;
    let left = seconds;
    while (left >= item.currentCdTime && !item.isStoreReachMax) {
      const round = item.currentCdTime;
      item.fillOneRoundStore();
      // This refill took no time, so `left` stays the same.
      if (round <= 0) continue;
      left -= round;
    }
    this.startNextRoundCoolDown();
    item.endCoolTimestamp = end - left;
  }

  protected isFree({ isFreeToProduce }: ProduceContext): boolean {
    return isFreeToProduce?.(this.item.itemId ?? '') ?? false;
  }

  private get canStart(): boolean {
    const { item } = this;
    return item.isValid && item.produceState !== ProduceItemState.Cool && !item.isStoreReachMax;
  }

  private startCoolDown(): void {
    this.item.startCoolDown();
    if (this.isTicking) return;
    this.isTicking = true;
    TickManager.registerTickTokListener(TickTokSecond.S, this.onTickTok, this);
  }

  private onTickTok(_elapsed: number, now: number): void {
    const remaining = this.item.endCoolTimestamp - now;
    this.item.onTick(remaining);
    if (remaining > 0) return;
    this.fillStore();
    // Producers also refill while the device is asleep, as they do while the game is closed.
    if (-remaining > MIN_SLEEP_SECONDS) this.speedUp(-remaining);
  }

  private fillStore(): void {
    this.item.fillOneRoundStore();
    Logger.debug(`${this.item.itemId} recover one round, store: ${this.item.produceCount}`);
    this.startNextRoundCoolDown();
  }

  private startNextRoundCoolDown(): void {
    if (!this.item.isStoreReachMax) {
      this.item.startCoolDown();
      return;
    }
    this.stop();
    this.item.stopCoolDown();
  }
}
