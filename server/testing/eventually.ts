import { vi } from 'vitest';

/** Waits until the check holds: pages and server talk for real. */
export const eventually = <T>(check: () => T | Promise<T>): Promise<T> =>
  vi.waitFor(check, { timeout: 20_000, interval: 10 });
