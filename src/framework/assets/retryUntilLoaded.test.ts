/*
 * Checks the timing of `retryUntilLoaded` and `startRetriedLoad` with fake timers, so that pauses
 * of many seconds pass at once. Each test counts the calls of `load` to see when an attempt was
 * made.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connectPorts, resetPorts } from '../host/ports';
import { retryNow, retryUntilLoaded, startRetriedLoad } from './retryUntilLoaded';

beforeEach(() => {
  vi.useFakeTimers();
  connectPorts({ log: () => undefined });
});
afterEach(() => {
  resetPorts();
  vi.useRealTimers();
});

/**
 * The current call is already counted when the function runs, so `failing(3)` rejects calls 1 to 3
 * and succeeds at call 4.
 */
const failing = (times: number) => {
  const load = vi.fn(async () => {
    if (load.mock.calls.length <= times) throw new Error('no line');
    return 'picture';
  });
  return load;
};

test('repeats failed attempts with growing pauses', async () => {
  const load = failing(3);
  const picture = retryUntilLoaded('A picture', load, () => true);
  // With pauses of 1000, 2000 and 4000 ms, attempts start at 0, 1000, 3000 and 7000 ms. Just
  // before 3000 there are two.
  await vi.advanceTimersByTimeAsync(2999);
  expect(load).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(4001);
  expect(await picture).toBe('picture');
  expect(load).toHaveBeenCalledTimes(4);
});

test('repeats at once, and only once, when the connection returns', async () => {
  const load = failing(4);
  const picture = retryUntilLoaded('A picture', load, () => true);
  await vi.advanceTimersByTimeAsync(7100);
  expect(load).toHaveBeenCalledTimes(4);
  // The fourth attempt failed at 7000 ms and its pause of 8000 ms is running. Waking it must also
  // stop its timer, so the following minute brings no sixth call.
  retryNow();
  expect(await picture).toBe('picture');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(load).toHaveBeenCalledTimes(5);
});

test('starts again with a short pause if the connection has returned during an attempt', async () => {
  let lose: (why: Error) => void = () => {};
  // Each attempt stays open until the test calls `lose`, which always belongs to the latest
  // attempt.
  const load = vi.fn(() => new Promise<string>((_, reject) => (lose = reject)));
  void retryUntilLoaded('A picture', load, () => true);
  for (const pause of [1000, 2000, 4000]) {
    lose(new Error('no line'));
    await vi.advanceTimersByTimeAsync(pause);
  }
  expect(load).toHaveBeenCalledTimes(4);
  // The fourth attempt is still open, so there is no pause to end. Its failure is then followed by
  // 1000 ms instead of 8000.
  retryNow();
  lose(new Error('no line'));
  await vi.advanceTimersByTimeAsync(1000);
  expect(load).toHaveBeenCalledTimes(5);
});

test('stops when the file is no longer wanted', async () => {
  const load = failing(9);
  let isWanted = true;
  const picture = retryUntilLoaded('A picture', load, () => isWanted);
  await vi.advanceTimersByTimeAsync(500);
  // The change comes during the first pause. It is noticed when that pause ends, before another
  // attempt starts.
  isWanted = false;
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await picture).toBeUndefined();
  expect(load).toHaveBeenCalledTimes(1);
});

test('resolves firstAttempt after a failure, and result when the file is loaded', async () => {
  const { firstAttempt: tried, result: coming } = startRetriedLoad('A picture', failing(1), () => true);
  // Resolves without advancing the clock, because the first failure is enough. The result needs
  // the pause of 1000 ms.
  await tried;
  await vi.advanceTimersByTimeAsync(1000);
  expect(await coming).toBe('picture');
});
