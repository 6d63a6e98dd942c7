import { logUncaught, logUncaughtEvents } from '#hosts/web/logUncaught';
import type { Machine } from './Machine';

/** Logs errors that no code has caught. Uses the events of the web if the runtime has no calls for such errors. */
export function logUncaughtErrors(machine: Pick<Machine, 'onError' | 'onUnhandledRejection'>): void {
  if (machine.onError || machine.onUnhandledRejection) {
    machine.onError?.((error) => logUncaught(error));
    machine.onUnhandledRejection?.(({ reason }) => logUncaught(reason));
  } else if (typeof globalThis.addEventListener === 'function') logUncaughtEvents(globalThis);
}
