import { vi } from 'vitest';

/** Waits until the check holds: pages and server talk for real. */
export const eventually = (check: () => void): Promise<void> => vi.waitFor(check, { timeout: 20_000, interval: 10 });
