import { BaseManager } from '../classes/BaseManager';
import { registerClass } from '../classes/registry';
import { Entry } from '../Entry';
import { Logger } from '../host/Logger';
import type { GameEvents, PayloadArguments } from './EventPayloads';

interface EventRecord<Payload> {
  readonly func: (payload: Payload) => void;
  readonly target: object | undefined;
}

type EventRecords = { [Name in keyof GameEvents]?: Map<number, EventRecord<GameEvents[Name]>> };

/** Sends named events from one feature to others. All listeners are called before `dispatchEvent` returns. */
@registerClass('EventManager')
export class EventManager extends BaseManager {
  private records: EventRecords = {};
  private lastHandle = 0;

  static get instance(): EventManager | undefined {
    return Entry.getManager(EventManager);
  }

  override onInit(): void {
    this.records = {};
    this.lastHandle = 0;
  }

  get listenerCount(): number {
    return Object.values(this.records).reduce((sum, { size }) => sum + size, 0);
  }

  /** Returns a handle for `removeListener`. It is never 0. */
  addListener<Name extends keyof GameEvents>(
    name: Name,
    func: (payload: GameEvents[Name]) => void,
    target?: object,
  ): number {
    const records: EventRecords[Name] = this.records[name] ?? new Map();
    this.records[name] = records;
    records.set(++this.lastHandle, { func, target });
    return this.lastHandle;
  }

  removeListener(name: keyof GameEvents, handle: number): void {
    this.records[name]?.delete(handle);
  }

  /**
   * Calls all listeners of an event. Also calls listeners that are added meanwhile, but skips those that are removed
   * before their turn.
   * If a listener throws, the error is logged, and the others are still called.
   */
  dispatchEvent<Name extends keyof GameEvents>(name: Name, ...payload: PayloadArguments<Name>): void;
  dispatchEvent<Name extends keyof GameEvents>(name: Name, payload: GameEvents[Name]): void {
    for (const { func, target } of this.records[name]?.values() ?? []) {
      try {
        func.call(target, payload);
      } catch (error) {
        Logger.error(`A listener of "${name}" failed.`, error);
      }
    }
  }
}

/** Sends an event to its listeners. Does nothing before the game has an `EventManager`. */
export function dispatch<Name extends keyof GameEvents>(name: Name, ...payload: PayloadArguments<Name>): void {
  EventManager.instance?.dispatchEvent(name, ...payload);
}
