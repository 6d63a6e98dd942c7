import { EventManager } from '#framework/hooks/EventManager';
import type { GameEvents } from '#framework/hooks/EventPayloads';
import { delayPromise } from '#framework/utils/GameUtils';

const TIMEOUT_SECONDS = 5;

/**
 * Calls `start` and resolves when `event` is dispatched, or after a timeout. `isExpected` can ignore events with other
 * data.
 */
export async function runUntilEvent<Name extends keyof GameEvents>(
  event: Name,
  start: () => void,
  isExpected: (payload: GameEvents[Name]) => boolean = () => true,
): Promise<void> {
  const events = EventManager.instance;
  let handle = 0;
  const arrived = new Promise<void>((done) => {
    handle = events?.addListener(event, (payload) => isExpected(payload) && done()) ?? 0;
  });
  start();
  await Promise.race([arrived, delayPromise(TIMEOUT_SECONDS)]);
  events?.removeListener(event, handle);
}
