import { vi } from 'vitest';

/**
 * Repeats a check until it passes. Fails after a minute. That is long, because the game's clock runs slowly in tests on a
 * busy machine.
 */
export const eventually = <T>(check: () => T | Promise<T>): Promise<T> =>
  vi.waitFor(check, { timeout: 60_000, interval: 10 });
