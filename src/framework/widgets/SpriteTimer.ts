/*
 * Counts down an interval and shows what is left in up to two units. Setting `interval` fills the
 * remaining time, `play` starts a timer that calls `step` each second, and `step` stores the new
 * remaining time, redraws and reports it. `pause` keeps the remaining time, whereas `stop` returns
 * it to the full interval.
 */
import { Component } from '#engine/Component';
import type { Label } from '#engine/components/Label';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { Entry } from '../Entry';
import { TickManager } from '../time/TickManager';
import { TimerManager } from '../time/TimerManager';
import { RemainingTime } from './RemainingTime';

/**
 * Shows a remaining time in at most two units, such as days and hours. Each unit has a label for the number and a node
 * that shows the name of the unit.
 */
@component('Game/SpriteTimer', { single: true })
export class SpriteTimer extends Component {
  /** True if only the largest unit is shown. */
  @stored short = false;
  @stored dayTime: Label | undefined = undefined;
  @stored day: Node | undefined = undefined;
  @stored hourTime: Label | undefined = undefined;
  @stored hour: Node | undefined = undefined;
  @stored minuteTime: Label | undefined = undefined;
  @stored minute: Node | undefined = undefined;
  @stored seoncdTime: Label | undefined = undefined;
  @stored second: Node | undefined = undefined;
  onTick: ((remaining: number) => void) | undefined;
  onEnd: (() => void) | undefined;
  private seconds = 0;
  private remaining = 0;
  private timer = 0;

  get interval(): number {
    return this.seconds;
  }

  /**
   * Neither redraws the labels nor restarts a running timer. Call `updateTime` or `play`
   * afterwards.
   */
  set interval(seconds: number) {
    this.seconds = seconds;
    this.remaining = seconds;
  }

  override start(): void {
    this.updateTime();
  }

  override onDestroy(): void {
    this.pause();
  }

  play(): void {
    // Cancels an earlier timer first, so that two timers never count at the same time.
    this.pause();
    // The end is fixed anew from the remaining time, so time spent in a pause is not subtracted.
    const left = new RemainingTime(this.remaining);
    this.timer = Entry.getManager(TimerManager)?.repeatCall(1, this.remaining, 1, () => this.step(left)) ?? 0;
  }

  resume(): void {
    this.play();
  }

  pause(): void {
    Entry.getManager(TimerManager)?.cancel(this.timer);
    this.timer = 0;
  }

  stop(): void {
    this.pause();
    this.remaining = this.seconds;
  }

  updateTime(): void {
    const labels = [this.dayTime, this.hourTime, this.minuteTime, this.seoncdTime];
    const unitNodes = [this.day, this.hour, this.minute, this.second];
    // Nothing changes unless all eight labels and nodes are set and valid.
    if (![...labels, ...unitNodes].every((part) => part?.isValid)) return;
    for (const label of labels) if (label) label.node.active = false;
    for (const unitNode of unitNodes) if (unitNode) unitNode.active = false;
    const { day, hour, minute, second } = TickManager.formatTimeToComponents(this.remaining);
    const values = [day, hour, minute, second];
    // For 0 days, 1 hour, 2 minutes and 5 seconds this is 1, so hours and minutes are shown. If
    // all values are 0 it is -1, and everything stays hidden.
    const first = values.findIndex((value) => value > 0);
    for (const index of this.short ? [first] : [first, first + 1]) {
      const value = values[index] ?? 0;
      const label = labels[index];
      const unitNode = unitNodes[index];
      // Skips a second unit that is 0, and the index 4 that follows seconds.
      if (value <= 0 || !label || !unitNode) continue;
      label.text = String(value);
      label.node.active = true;
      unitNode.active = true;
    }
  }

  private step(left: RemainingTime): void {
    this.remaining = left.updateSeconds();
    this.updateTime();
    if (this.remaining > 0) {
      this.onTick?.(this.remaining);
      return;
    }
    // Cancelled before `onEnd`, so that a timer started by the handler is not cancelled here.
    this.pause();
    this.onEnd?.();
  }
}
