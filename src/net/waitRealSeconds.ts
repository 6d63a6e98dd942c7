import { ports } from '#framework/ports';

/** Seconds of the wall clock: a hidden page draws no frames, and its connection still has to come back. */
export const waitRealSeconds = (seconds: number): Promise<void> =>
  new Promise((resolve) => {
    ports.clock.after(seconds * 1000, resolve);
  });
