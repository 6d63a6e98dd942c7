import { delayPromise } from './GameUtils';
import { Logger } from './Logger';

/** Waits for something that only shows, but never longer than so many seconds; its failure is the caller's. */
export async function waitAtMost(seconds: number, what: string, shown: Promise<unknown> | undefined): Promise<void> {
  const ended = Promise.resolve(shown).then(() => true);
  if (await Promise.race([ended, delayPromise(seconds).then(() => false)])) return;
  Logger.warn(`${what} took longer than ${seconds} s; the game goes on without it.`);
}
