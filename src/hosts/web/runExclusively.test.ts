/*
 * Starts two calls of `runExclusively` at the same fake time and checks how many milliseconds pass
 * before the second one runs. Each case combines a kind of lock support with a first run that
 * ends, fails or hangs.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { runExclusively } from './runExclusively';

/** Works like the locks of browsers: a request waits until all earlier ones have released the lock. */
function openLocks(): Pick<LockManager, 'request'> {
  let before: Promise<unknown> = Promise.resolve();
  const request = (_name: string, hold: () => Promise<unknown>) => {
    // The next `hold` starts only when the promise of the previous one has resolved, so a lock
    // lasts as long as that promise is pending.
    before = before.then(hold);
    return before;
  };
  return { request } as unknown as LockManager;
}

const wait = (time: number) => new Promise<void>((resolve) => setTimeout(resolve, time));
const fail = () => wait(800).then(() => Promise.reject(new Error('offline')));
const refusing = () => ({ request: () => Promise.reject(new Error('not here')) });

afterEach(() => void vi.useRealTimers());

test.each([
  ['after the first', openLocks, () => wait(800), 800],
  ['after the first, even if it fails', openLocks, fail, 800],
  ['after five seconds if the first one hangs', openLocks, () => wait(3_600_000), 5000],
  ['at once if the browser has no locks', () => undefined, () => wait(800), 0],
  ['at once if the browser refuses the lock', refusing, () => wait(800), 0],
])('the second of two pages runs %s', async (_when, open, first, time) => {
  vi.useFakeTimers();
  vi.stubGlobal('navigator', { locks: open() });
  const start = Date.now();
  // The failing case rejects here, and without the `catch` it would count as an unhandled
  // rejection.
  runExclusively(first).catch(() => {});
  const second = runExclusively(async () => Date.now() - start);
  // Must pass the longest expected wait of 5000 ms, or `await second` would hang on the fake
  // clock.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await second).toBe(time);
});
