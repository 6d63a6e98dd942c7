/*
 * Holds a producer's stock, refill countdown and random seed, and saves them with the item.
 * `startCoolDown()` and `stopCoolDown()` change only the countdown's state, while
 * `fillOneRoundStore()` adds the items, so a complete refill needs both parts. Requests such as
 * `speedUp()` go to the operator, and `onTick()` passes the remaining seconds to the listeners.
 */
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { RandomGenerator } from '#framework/utils/RandomGenerator';
import type * as pb from '#schema/pb';
import type { Operator } from '../producers/Operator';
import { RecoverProduceOperator } from '../producers/RecoverProduceOperator';
import { BaseItem } from './BaseItem';
import { type BoardCountDownProtocol, type CountDownListener, CountDownListeners } from './CountDownListeners';
import { ItemFillStoreEvent, MAX_RECOVER_INCREASE_COUNT, ProduceItemState } from './ItemDefine';

/** A producer. It gives items from its stock. */
export abstract class ProduceItem extends BaseItem implements BoardCountDownProtocol {
  produceState = ProduceItemState.Normal;
  /** Unix time in seconds when the current refill ends. */
  endCoolTimestamp = 0;
  produceCount = 0;
  /**
   * True if a new producer starts to refill automatically. False for `BoxProduceItem`, which the player must unlock
   * first.
   */
  autoRecover = true;
  /**
   * Number of times that items were added to the stock since the last daily reset, but at most
   * `MAX_RECOVER_INCREASE_COUNT`. The higher this number is, the longer a refill can take.
   */
  recoverTimes = 0;
  /**
   * Runs during construction, before `seed`, `listeners` and the fields of subclasses are
   * initialized. An override of `createOperator()` must therefore not read such fields straight
   * away.
   */
  readonly operator: Operator = this.createOperator();
  /** Random seed that decides the next product. */
  seed = RandomGenerator.generateSeed();
  private readonly listeners = new CountDownListeners();

  get canProduce(): boolean {
    return this.produceCount > 0;
  }

  /**
   * With an `outPut` of 10 and a `storeNum` of 3, the limit is 30. Without a table row it is 0, so
   * the stock counts as full.
   */
  get maxStoreCount(): number {
    return this.itemConfig ? this.itemConfig.outPut * this.itemConfig.storeNum : 0;
  }

  get isStoreReachMax(): boolean {
    return this.produceCount >= this.maxStoreCount;
  }

  /** Seconds that one refill takes. */
  get currentCdTime(): number {
    // With a `cdTime` of 60, a `cdupTime` of 30 and two earlier fills, a refill takes 120 seconds.
    return this.itemConfig ? this.itemConfig.cdTime + this.recoverTimes * this.itemConfig.cdupTime : 0;
  }

  get curRoundCdTime(): number {
    // Derived from a fixed end time instead of a counter, so time also passes while the item is
    // not loaded.
    return Math.max(this.endCoolTimestamp - TickManager.timestamp, 0);
  }

  minusOneProduceCount(): void {
    this.produceCount = Math.min(Math.max(this.produceCount - 1, 0), this.maxStoreCount);
  }

  fillOneRoundStore(): void {
    if (!this.itemConfig) return;
    // A round that doesn't fit is cut off: 25 items plus 10 with a limit of 30 gives 30.
    this.produceCount = Math.min(this.produceCount + this.itemConfig.outPut, this.maxStoreCount);
    this.recoverTimes = Math.min(this.recoverTimes + 1, MAX_RECOVER_INCREASE_COUNT);
    EventManager.instance?.dispatchEvent(ItemFillStoreEvent, { itemId: this.itemConfig.id });
  }

  updateSeed(): void {
    this.seed = RandomGenerator.updateSeed(this.seed);
  }

  startCoolDown(): void {
    this.produceState = ProduceItemState.Cool;
    // The duration is fixed here, so a later change of `recoverTimes` affects the next countdown,
    // not this one.
    this.endCoolTimestamp = TickManager.timestamp + this.currentCdTime;
    Logger.debug(`Start cool down: ${this.itemId}, endCoolTimestamp: ${this.endCoolTimestamp}`);
  }

  /**
   * `endCoolTimestamp` is kept, so after an early stop `curRoundCdTime` can still be above 0.
   * Check `produceState` to learn whether a countdown runs.
   */
  stopCoolDown(): void {
    Logger.debug(`Stop cool down: ${this.itemId}`);
    this.produceState = ProduceItemState.Normal;
  }

  speedUp(seconds: number): void {
    this.operator.speedUp(seconds);
  }

  onTick(remaining: number): void {
    if (this.debug) Logger.debug(`Cool down tick: ${remaining}`);
    this.listeners.notify(remaining);
  }

  registerCoolDownIntervalListener(listener: CountDownListener): number {
    const handle = this.listeners.add(listener);
    // Reports the current value at once, so a display need not wait for the next tick. This call
    // happens before the caller has the handle.
    if (this.produceState === ProduceItemState.Cool) listener(this.curRoundCdTime);
    return handle;
  }

  unregisterCoolDownIntervalListeners(...handles: readonly number[]): void {
    this.listeners.remove(handles);
  }

  unregisterAllCoolDownIntervalListeners(): void {
    this.listeners.clear();
  }

  override stopPlaying(): void {
    super.stopPlaying();
    this.unregisterAllCoolDownIntervalListeners();
    this.operator.stop();
  }

  override serialization(): pb.BoardItem | undefined {
    const record = super.serialization();
    if (!record) return undefined;
    record.produceState = this.produceState;
    record.endCoolDownTs = this.endCoolTimestamp;
    record.produceCount = this.produceCount;
    record.recoverCount = this.recoverTimes;
    record.produceSeed = this.seed;
    return record;
  }

  protected createOperator(): Operator {
    return new RecoverProduceOperator(this);
  }

  protected override read(record: pb.BoardItem): void {
    super.read(record);
    this.produceState = record.produceState ?? ProduceItemState.Normal;
    this.endCoolTimestamp = record.endCoolDownTs ?? 0;
    // The limit depends on `itemConfig`, so the row must be set before reading; otherwise the
    // saved stock is cut to 0.
    this.produceCount = Math.min(record.produceCount ?? 0, this.maxStoreCount);
    this.recoverTimes = record.recoverCount ?? 0;
    // A saved seed of 0 counts as missing and is replaced, which is why this uses `||` and not
    // `??`.
    this.seed = record.produceSeed || RandomGenerator.generateSeed();
  }
}
