import { create } from '@bufbuild/protobuf';
import { TickManager, TickTokSecond } from '#framework/TickManager';
import * as pb from '#schema/pb';
import { type BoardCountDownProtocol, type CountDownListener, CountDownListeners } from '../items/CountDownListeners';

/** A live event's mark on an item that may count down; it counts while the game is closed, too. */
export abstract class BaseActivityPayload implements BoardCountDownProtocol {
  /** Server seconds. */
  appearTime = 0;
  dataType = 0;
  private readonly listeners = new CountDownListeners();
  private seconds = 0;
  private ticking = false;

  abstract get needCounting(): boolean;
  abstract get isValid(): boolean;
  abstract onCountingEnd(): void;
  abstract onDeserialization(record: pb.BoardButterFly): void;

  get interval(): number {
    return this.seconds;
  }

  get duration(): number {
    return Math.max(0, this.left(TickManager.timestamp));
  }

  get inCounting(): boolean {
    return this.left(TickManager.timestamp) > 0;
  }

  startCounting(interval: number): void {
    if (!this.needCounting) return;
    this.seconds = interval;
    if (this.ticking) return;
    this.ticking = true;
    TickManager.registerTickTokListener(TickTokSecond.S, this.onTick, this);
  }

  stopCounting(): void {
    this.ticking = false;
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.onTick, this);
  }

  endCounting(): void {
    this.stopCounting();
    this.onCountingEnd();
  }

  registerCoolDownIntervalListener(listener: CountDownListener): number {
    return this.listeners.add(listener);
  }

  unregisterCoolDownIntervalListeners(...handles: readonly number[]): void {
    this.listeners.remove(handles);
  }

  unregisterAllCoolDownIntervalListeners(): void {
    this.listeners.clear();
  }

  serialization(): pb.BoardButterFly {
    return create(pb.BoardButterFlySchema, { type: this.dataType, appearTime: this.appearTime });
  }

  deserialization(record: pb.BoardButterFly | undefined): void {
    if (!record) return;
    this.dataType = record.type ?? 0;
    this.appearTime = record.appearTime ?? 0;
    this.onDeserialization(record);
  }

  private left(now: number): number {
    return this.seconds - (now - this.appearTime);
  }

  private onTick(_elapsed: number, now: number): void {
    const remaining = this.left(now);
    this.listeners.tell(remaining);
    if (remaining <= 0) this.endCounting();
  }
}
