import { create } from '@bufbuild/protobuf';
import { BehaviorSubject } from 'rxjs';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import * as pb from '#schema/pb';
import { type BoardCountDownProtocol, type CountDownListener, CountDownListeners } from '../items/CountDownListeners';
import { MarkKind } from './MarkKind';
import { callMark, markDefinition } from './markDefinitions';

/**
 * Base class of the marks "butterfly" and "balloon". Their special kinds have a countdown, which also runs while the
 * game is closed.
 */
export abstract class BaseActivityPayload<Type extends number = number> implements BoardCountDownProtocol {
  /** The property of `ItemPayload` that holds this mark. */
  abstract readonly name: 'butterFly' | 'balloon';
  /** Unix time in seconds when the mark appeared. */
  appearTime = 0;
  private kind = 0;
  private signal: BehaviorSubject<number> | undefined;
  private readonly listeners = new CountDownListeners();
  private countdownSeconds = 0;
  private isTicking = false;

  /** Seconds that a special mark lasts on an item of this level. */
  abstract lifetimeSeconds(level: number): number;

  /** The type as it is saved; 0 if there is no mark. */
  get dataType(): number {
    return this.kind;
  }

  set dataType(type: number) {
    this.kind = type;
    this.signal?.next(type);
  }

  get type(): Type {
    return this.kind as Type;
  }

  set type(type: Type) {
    this.dataType = type;
  }

  get typeSignal(): BehaviorSubject<number> {
    this.signal ??= new BehaviorSubject(this.kind);
    return this.signal;
  }

  get isValid(): boolean {
    return this.kind !== 0;
  }

  get isNormal(): boolean {
    return this.kind === MarkKind.Normal;
  }

  get isBinge(): boolean {
    return this.kind === MarkKind.Frenzy;
  }

  get isSpecial(): boolean {
    return this.kind === MarkKind.Special;
  }

  get preventsSale(): boolean {
    return this.isSpecial;
  }

  get needCounting(): boolean {
    return this.isSpecial;
  }

  get interval(): number {
    return this.countdownSeconds;
  }

  get duration(): number {
    return Math.max(0, this.getSecondsLeft(TickManager.timestamp));
  }

  get inCounting(): boolean {
    return this.getSecondsLeft(TickManager.timestamp) > 0;
  }

  startCounting(interval: number): void {
    if (!this.needCounting) return;
    this.countdownSeconds = interval;
    if (this.isTicking) return;
    this.isTicking = true;
    TickManager.registerTickTokListener(TickTokSecond.S, this.onTick, this);
  }

  stopCounting(): void {
    this.isTicking = false;
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.onTick, this);
  }

  endCounting(): void {
    this.stopCounting();
    this.onCountingEnd();
  }

  onCountingEnd(): void {
    if (this.isSpecial) callMark(this.name, (event) => event.onExpired?.(this));
  }

  /** Stops the countdown and removes its listeners. */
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

  private getSecondsLeft(now: number): number {
    return this.countdownSeconds - (now - this.appearTime);
  }

  private onTick(_elapsed: number, now: number): void {
    const remaining = this.getSecondsLeft(now);
    this.listeners.notify(remaining);
    // At the start of the game, the event's code may still be loading. Then the countdown ends at a later tick.
    if (remaining <= 0 && markDefinition(this.name)?.rules()) this.endCounting();
  }
}
