import { EventManager } from '#framework/EventManager';
import type { EventPayloads } from '#framework/EventPayloads';
import { delayPromise } from '#framework/GameUtils';

/** Seconds after which the tutorial continues without the event. */
const PATIENCE = 5;

/**
 * Calls `start` and resolves when `event` is dispatched, or after a timeout. `counts` can ignore events with other
 * data.
 */
export async function runUntilEvent<Name extends keyof EventPayloads>(
  event: Name,
  start: () => void,
  counts: (payload: EventPayloads[Name]) => boolean = () => true,
): Promise<void> {
  const events = EventManager.instance;
  let handle = 0;
  const arrived = new Promise<void>((done) => {
    handle = events?.addListener(event, (payload) => counts(payload) && done()) ?? 0;
  });
  start();
  await Promise.race([arrived, delayPromise(PATIENCE)]);
  events?.removeListener(event, handle);
}
