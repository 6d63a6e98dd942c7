/*
 * Checks the growing pauses, the early wake-up and the end of the retry loop. Time is faked, so a
 * test moves it by exact milliseconds and counts the calls of a mocked load. Real timers return
 * after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connectPorts, resetPorts } from './ports';
import { retryNow, retryUntilLoaded, startRetriedLoad } from './retryUntilLoaded';

beforeEach(() => {
  vi.useFakeTimers();
  connectPorts({ log: () => undefined });
});
afterEach(() => {
  resetPorts();
  vi.useRealTimers();
});

const failing = (times: number) => {
  const load = vi.fn(async () => {
    // The running call is already counted, so `failing(3)` fails three times and succeeds on the
    // fourth.
    if (load.mock.calls.length <= times) throw new Error('no line');
    return 'picture';
  });
  return load;
};

test('What fails comes again by itself, after longer and longer pauses', async () => {
  const load = failing(3);
  const picture = retryUntilLoaded('A picture', load, () => true);
  // Tries come at 0, 1000, 3000 and 7000 ms, so 2999 lies just before the third.
  await vi.advanceTimersByTimeAsync(2999);
  expect(load).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(4001);
  expect(await picture).toBe('picture');
  expect(load).toHaveBeenCalledTimes(4);
});

test('With the line everything comes at once, and only once', async () => {
  const load = failing(4);
  const picture = retryUntilLoaded('A picture', load, () => true);
  await vi.advanceTimersByTimeAsync(7100);
  expect(load).toHaveBeenCalledTimes(4);
  retryNow();
  expect(await picture).toBe('picture');
  // The interrupted pause of 8000 ms would have ended in this time; its timer must not load once
  // more.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(load).toHaveBeenCalledTimes(5);
});

test('What an old line loses while the new one stands already is asked for a second later', async () => {
  let lose: (why: Error) => void = () => {};
  const load = vi.fn(() => new Promise<string>((_, reject) => (lose = reject)));
  void retryUntilLoaded('A picture', load, () => true);
  for (const pause of [1000, 2000, 4000]) {
    lose(new Error('no line'));
    await vi.advanceTimersByTimeAsync(pause);
  }
  expect(load).toHaveBeenCalledTimes(4);
  retryNow();
  // This try was under way during `retryNow`, so there was no pause to wake. The changed count of
  // returns still sets the next pause back from 8000 to 1000 ms.
  lose(new Error('no line'));
  await vi.advanceTimersByTimeAsync(1000);
  expect(load).toHaveBeenCalledTimes(5);
});

test('Nobody asks for what nobody wants any more', async () => {
  const load = failing(9);
  let isWanted = true;
  const picture = retryUntilLoaded('A picture', load, () => isWanted);
  await vi.advanceTimersByTimeAsync(500);
  isWanted = false;
  // Whether the picture is wanted is checked when the pause ends at 1000 ms, before another load.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await picture).toBeUndefined();
  expect(load).toHaveBeenCalledTimes(1);
});

test('A flow that waits goes on with the first failure, and what it waited for still comes', async () => {
  const { firstAttempt: tried, result: coming } = startRetriedLoad('A picture', failing(1), () => true);
  // Needs no timer, because the first failure itself settles it.
  await tried;
  await vi.advanceTimersByTimeAsync(1000);
  expect(await coming).toBe('picture');
});
