import { ports } from '#framework/ports';

/** Waits on the device clock. The game clock stops while the page is hidden, but the connection must still return. */
export const waitRealSeconds = (seconds: number): Promise<void> =>
  new Promise((resolve) => {
    ports.clock.after(seconds * 1000, resolve);
  });
