import { create } from '@bufbuild/protobuf';
import { BehaviorSubject } from 'rxjs';
import { TickManager, TickTokSecond } from '#framework/TickManager';
import * as pb from '#schema/pb';
import { type BoardCountDownProtocol, type CountDownListener, CountDownListeners } from '../items/CountDownListeners';

/** A live event's mark on an item that may count down; it counts while the game is closed, too. */
export abstract class BaseActivityPayload implements BoardCountDownProtocol {
  /** Server seconds. */
  appearTime = 0;
  private kind = 0;
  private signal: BehaviorSubject<number> | undefined;
  private readonly listeners = new CountDownListeners();
  private seconds = 0;
  private ticking = false;

  abstract get needCounting(): boolean;
  abstract onCountingEnd(): void;

  /** The type as it is saved; 0 is no mark at all. */
  get dataType(): number {
    return this.kind;
  }

  set dataType(type: number) {
    this.kind = type;
    this.signal?.next(type);
  }

  /** For views that follow the type. Few of the marks on a board are ever looked at, so it is made when asked for. */
  get typeSignal(): BehaviorSubject<number> {
    this.signal ??= new BehaviorSubject(this.kind);
    return this.signal;
  }

  get isValid(): boolean {
    return this.kind !== 0;
  }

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

  /** Its item has left play: nobody is told of it any more. */
  stop(): void {
    this.unregisterAllCoolDownIntervalListeners();
    this.stopCounting();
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
    return create(pb.BoardButterFlySchema, { type: this.kind, appearTime: this.appearTime });
  }

  deserialization(record: pb.BoardButterFly | undefined): void {
    if (!record) return;
    this.appearTime = record.appearTime ?? 0;
    this.dataType = record.type ?? 0;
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
