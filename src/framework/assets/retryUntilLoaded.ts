import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import { Logger } from '../host/Logger';
import { ports } from '../host/ports';
import { messageOf } from '../utils/messageOf';

/**
 * Pauses after the first failed attempt, after the second one, and so on. All later pauses are as long as the last one
 * here.
 */
const PAUSES_MS = [1000, 2000, 4000, 8000, 16_000, 30_000];
/** Longest pause between two attempts while the player is waiting for the result. */
export const SHORT_RETRY_PAUSE_MS = 3000;

const wakeCallbacks = new Set<() => void>();
let reconnectCount = 0;

/** Messages of errors that were already logged, so that the same error is not logged for many files. */
const loggedReasons = new Set<string>();

/**
 * Call this when the connection has returned. It repeats all failed loads at once. If they fail again, their pauses are
 * short again.
 */
export function retryNow(): void {
  reconnectCount++;
  for (const wake of [...wakeCallbacks]) wake();
}

/**
 * Loads something, such as a picture, and repeats failed attempts. `longest` is the longest pause between two attempts,
 * in milliseconds.
 * Returns undefined if the file does not exist, or if `isWanted` returns false before an attempt. If `isWanted` changes
 * during a successful attempt, the result is still returned, and the caller may have to release it.
 * Use `downloadPart` for files without which the player cannot continue.
 */
export async function retryUntilLoaded<T>(
  description: string,
  load: () => Promise<T>,
  isWanted: () => boolean,
  longest = Number.POSITIVE_INFINITY,
): Promise<T | undefined> {
  let reason = '';
  let lastReconnectCount = reconnectCount;
  for (let attempt = 0; isWanted(); attempt++) {
    try {
      const found = await load();
      loggedReasons.delete(reason);
      return found;
    } catch (error) {
      reason = messageOf(error);
      if (!loggedReasons.has(reason)) Logger.warn(`${description} could not be loaded.`, error);
      loggedReasons.add(reason);
      if (isUnknownAsset(error)) return undefined;
    }
    // Starts again with short pauses if the connection has returned since the last failure.
    if (lastReconnectCount !== reconnectCount) attempt = 0;
    lastReconnectCount = reconnectCount;
    await pause(Math.min(longest, PAUSES_MS[Math.min(attempt, PAUSES_MS.length - 1)] ?? 0));
  }
  return undefined;
}

/** True if the error or its cause says that the asset does not exist. */
const isUnknownAsset = (error: unknown): boolean =>
  error instanceof AssetNotFoundError || (error instanceof Error && isUnknownAsset(error.cause));

export interface RetriedLoad<T> {
  readonly result: Promise<T | undefined>;
  /**
   * Resolves when the first attempt has succeeded or failed. Use this if the game must not wait for further attempts.
   */
  readonly firstAttempt: Promise<void>;
}

/** Like `retryUntilLoaded`, but also tells when the first attempt has ended. */
export function startRetriedLoad<T>(
  description: string,
  load: () => Promise<T>,
  isWanted: () => boolean,
): RetriedLoad<T> {
  let fail = (): void => {};
  const failed = new Promise<void>((resolve) => {
    fail = resolve;
  });
  const tryLoad = () =>
    load().catch((error: unknown) => {
      fail();
      throw error;
    });
  const result = retryUntilLoaded(description, tryLoad, isWanted);
  return { result, firstAttempt: Promise.race([result.then(() => undefined), failed]) };
}

function pause(milliseconds: number): Promise<void> {
  return new Promise((resolve) => {
    const wake = () => {
      stop();
      wakeCallbacks.delete(wake);
      resolve();
    };
    const stop = ports.clock.after(milliseconds, wake);
    wakeCallbacks.add(wake);
  });
}
