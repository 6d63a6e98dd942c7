import { afterEach, expect, test, vi } from 'vitest';
import { PageClock } from './PageClock';

afterEach(() => void vi.useRealTimers());

test('a player who puts the clock of the device back stops no time in the game', () => {
  vi.useFakeTimers({ now: 1_000_000 });
  const clock = new PageClock();
  expect(clock.now()).toBe(1_000_000);
  vi.setSystemTime(400_000);
  expect(clock.now()).toBe(1_000_000);
  vi.setSystemTime(401_000);
  expect(clock.now()).toBe(1_001_000);
  clock.forward(500);
  vi.setSystemTime(501_000);
  expect(clock.now()).toBe(1_101_500);
});
