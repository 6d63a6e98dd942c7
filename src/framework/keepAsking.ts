import { Logger } from './Logger';
import { ports } from './ports';

/** Milliseconds until the next try; the last one stays. */
const PAUSES = [1000, 2000, 4000, 8000, 16_000, 30_000];

const waiting = new Set<() => void>();

/** The line is back: whatever waits for its next try is asked for now. */
export function askAgainNow(): void {
  for (const wake of [...waiting]) wake();
}

/**
 * Loads what only shows, such as a picture, until it comes or nobody wants it any more; gives nothing in that case. What
 * comes too late still arrives here, for the caller to give back. No flow may wait for it without a limit of its own;
 * what the player himself waits for comes by `deliver`.
 */
export async function keepAsking<T>(
  what: string,
  load: () => Promise<T>,
  isWanted: () => boolean,
): Promise<T | undefined> {
  for (let turn = 0; isWanted(); turn++) {
    try {
      return await load();
    } catch (error) {
      if (turn === 0) Logger.warn(`${what} did not come; it is asked for again.`, error);
    }
    await pause(PAUSES[Math.min(turn, PAUSES.length - 1)] ?? 0);
  }
  return undefined;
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
