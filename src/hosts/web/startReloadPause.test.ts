/*
 * Simulates a page that starts every ten seconds and records which starts may reload, with a map
 * in place of the tab's storage. Then it takes the storage away.
 */
import { expect, test, vi } from 'vitest';
import { startReloadPause } from './startReloadPause';

test('a page that fails at each start reloads automatically at most once a minute', () => {
  vi.useFakeTimers();
  const stored = new Map<string, string>();
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: stored.set.bind(stored),
  });
  const starts: boolean[] = [];
  for (let second = 0; second <= 70; second += 10) {
    starts.push(startReloadPause());
    vi.advanceTimersByTime(10_000);
  }
  // At 60 seconds, the difference is exactly the pause and no longer below it, so the second
  // reload is allowed.
  expect(starts.flatMap((mayReload, index) => (mayReload ? index * 10 : []))).toEqual([0, 60]);
  vi.stubGlobal('sessionStorage', undefined);
  vi.spyOn(console, 'warn').mockReturnValue();
  expect(startReloadPause()).toBe(false);
});
