import { ports } from '#framework/host/ports';

/** Resolves after this time on the device clock. The game clock would stop while the page is hidden. */
export const waitRealSeconds = (seconds: number): Promise<void> =>
  new Promise((resolve) => {
    ports.clock.after(seconds * 1000, resolve);
  });
