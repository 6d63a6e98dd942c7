import { Logger } from '../host/Logger';
import { delayPromise } from '../utils/GameUtils';

/**
 * Waits until `promise` has resolved, but `seconds` at most. Rejects if `promise` rejects. `description` describes in
 * the log what the game has waited for.
 */
export async function waitAtMost(
  seconds: number,
  description: string,
  promise: Promise<unknown> | undefined,
): Promise<void> {
  const ended = Promise.resolve(promise).then(() => true);
  if (await Promise.race([ended, delayPromise(seconds).then(() => false)])) return;
  Logger.warn(`${description} took longer than ${seconds} s. The game continues without it.`);
}
