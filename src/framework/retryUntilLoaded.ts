import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import { Logger } from './Logger';
import { messageOf } from './messageOf';
import { ports } from './ports';

/** Milliseconds until the next try; the last one stays. */
const PAUSES = [1000, 2000, 4000, 8000, 16_000, 30_000];
/** The longest of them for what somebody looks on and waits for. Browsers may keep a dead connection for a minute. */
export const SHORT_RETRY_PAUSE_MS = 3000;

const waiting = new Set<() => void>();
/** How often the line has come back. */
let returns = 0;

/** Why something has not come yet. One lost file keeps many from coming, and is told once. */
const told = new Set<string>();

/** The line is back: whatever waits for its next try is asked for now, and all pauses begin anew. */
export function retryNow(): void {
  returns++;
  for (const wake of [...waiting]) wake();
}

/**
 * Loads what only shows, such as a picture, until it comes or nobody wants it any more; gives nothing in that case, nor
 * for what is listed nowhere. What comes too late still arrives here, for the caller to give back. No flow may wait for
 * it without a limit of its own; what the player himself waits for comes by `downloadPart`. Between two tries lie no more than
 * `longest` milliseconds.
 */
export async function retryUntilLoaded<T>(
  what: string,
  load: () => Promise<T>,
  isWanted: () => boolean,
  longest = Number.POSITIVE_INFINITY,
): Promise<T | undefined> {
  let reason = '';
  let known = returns;
  for (let turn = 0; isWanted(); turn++) {
    try {
      const found = await load();
      told.delete(reason);
      return found;
    } catch (error) {
      reason = messageOf(error);
      if (!told.has(reason)) Logger.warn(`${what} did not come.`, error);
      told.add(reason);
      if (isListedNowhere(error)) return undefined;
    }
    // Also for what was on its way when the line came back.
    if (known !== returns) turn = 0;
    known = returns;
    await pause(Math.min(longest, PAUSES[Math.min(turn, PAUSES.length - 1)] ?? 0));
  }
  return undefined;
}

/** Those who pass an error on keep it as the cause of theirs. */
const isListedNowhere = (error: unknown): boolean =>
  error instanceof AssetNotFoundError || (error instanceof Error && isListedNowhere(error.cause));

export interface RetriedLoad<T> {
  readonly result: Promise<T | undefined>;
  /** Ends when it is there, or has failed once: flows that wait count on a quick "no". */
  readonly firstAttempt: Promise<void>;
}

/** The same, for what a flow waits for, too. */
export function startRetriedLoad<T>(what: string, load: () => Promise<T>, isWanted: () => boolean): RetriedLoad<T> {
  let fail = (): void => {};
  const failed = new Promise<void>((resolve) => {
    fail = resolve;
  });
  const ask = () =>
    load().catch((error: unknown) => {
      fail();
      throw error;
    });
  const coming = retryUntilLoaded(what, ask, isWanted);
  return { result: coming, firstAttempt: Promise.race([coming.then(() => undefined), failed]) };
}

function pause(milliseconds: number): Promise<void> {
  return new Promise((goOn) => {
    const wake = () => {
      stop();
      waiting.delete(wake);
      goOn();
    };
    const stop = ports.clock.after(milliseconds, wake);
    waiting.add(wake);
  });
}
