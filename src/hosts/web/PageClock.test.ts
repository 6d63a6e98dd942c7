/*
 * Checks with faked system time that PageClock keeps running forwards when the device's clock
 * jumps back.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { PageClock } from './PageClock';

afterEach(() => void vi.useRealTimers());

test("the game's time continues if the player sets the device's clock back", () => {
  vi.useFakeTimers({ now: 1_000_000 });
  const clock = new PageClock();
  expect(clock.now()).toBe(1_000_000);
  // The jump of 600,000 ms back becomes the offset. `forward` later raises it to 600,500, so
  // 501,000 reads as 1,101,500.
  vi.setSystemTime(400_000);
  expect(clock.now()).toBe(1_000_000);
  vi.setSystemTime(401_000);
  expect(clock.now()).toBe(1_001_000);
  clock.forward(500);
  vi.setSystemTime(501_000);
  expect(clock.now()).toBe(1_101_500);
});
