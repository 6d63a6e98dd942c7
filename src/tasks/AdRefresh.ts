import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import type { PlainEvent } from '#framework/hooks/EventPayloads';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TimerManager } from '#framework/time/TimerManager';

const DEFAULT_PAUSE_SECONDS = 60;

/** Counts the exchanged orders of one kind, and measures the pause until the next exchange is offered. */
export class AdRefresh {
  private timer = 0;

  constructor(
    private readonly counterKey: string,
    private readonly readyEvent: PlainEvent,
    private readonly getPauseSeconds: () => number | undefined = () => undefined,
  ) {}

  /** Counter of the exchanges, saved on this device. */
  get count(): number {
    return PrefUtils.getInt(this.counterKey);
  }

  set count(count: number) {
    PrefUtils.setInt(this.counterKey, count);
  }

  get canShow(): boolean {
    return this.timer === 0;
  }

  start(): void {
    const timers = Entry.getManager(TimerManager);
    // If two orders are exchanged shortly after each other, the pause starts again.
    timers?.cancel(this.timer);
    const ready = () => {
      this.timer = 0;
      EventManager.instance?.dispatchEvent(this.readyEvent);
    };
    this.timer = timers?.delayCall(this.getPauseSeconds() ?? DEFAULT_PAUSE_SECONDS, ready) ?? 0;
  }
}
