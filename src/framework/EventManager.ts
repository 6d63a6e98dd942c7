import { BaseManager } from './BaseManager';
import { Entry } from './Entry';
import { Logger } from './Logger';
import { registerClass } from './registry';

// biome-ignore lint/suspicious/noExplicitAny: each event has its own payload
type EventListener = (payload?: any) => void;

interface EventRecord {
  readonly func: EventListener;
  readonly target: object | undefined;
}

/** Carries named events between features: whoever dispatches one has called every listener when it goes on. */
@registerClass('EventManager')
export class EventManager extends BaseManager {
  private readonly records = new Map<string, Map<number, EventRecord>>();
  private lastHandle = 0;

  static get instance(): EventManager | undefined {
    return Entry.getManager(EventManager);
  }

  override onInit(): void {
    this.records.clear();
    this.lastHandle = 0;
  }

  /** The handle is what `removeListener` wants; it is never 0. */
  addListener(name: string, func: EventListener, target?: object): number {
    const records = this.records.get(name) ?? new Map<number, EventRecord>();
    this.records.set(name, records);
    records.set(++this.lastHandle, { func, target });
    return this.lastHandle;
  }

  removeListener(name: string, handle: number): void {
    this.records.get(name)?.delete(handle);
  }

  /**
   * Whoever is added meanwhile is called too, whoever is removed before its turn is not. One that fails keeps neither the
   * others nor the one who tells it from going on: that may be in the middle of a payment.
   */
  dispatchEvent(name: string, payload?: unknown): void {
    for (const { func, target } of this.records.get(name)?.values() ?? []) {
      try {
        func.call(target, payload);
      } catch (error) {
        Logger.error(`A listener of "${name}" failed.`, error);
      }
    }
  }
}
