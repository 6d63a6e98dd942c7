import { EventManager } from '#framework/EventManager';
import type { EventPayloads } from '#framework/EventPayloads';
import { delayPromise } from '#framework/GameUtils';

/** What should come may be there already, or never come: after so many seconds a guide goes on by itself. */
const PATIENCE = 5;

/** Starts something, and ends with the event that tells of it; `counts` says which one that is. */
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
