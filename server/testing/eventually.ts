import { vi } from 'vitest';

/** Repeats a check until it passes. Fails after 20 seconds. */
export const eventually = <T>(check: () => T | Promise<T>): Promise<T> =>
  vi.waitFor(check, { timeout: 20_000, interval: 10 });
