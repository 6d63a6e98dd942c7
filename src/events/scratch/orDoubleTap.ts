import { engine } from '#engine/Engine';
import { TouchEvent } from '#engine/Touches';
import { ports } from '#framework/ports';

/** Milliseconds between two taps that belong together. */
const DOUBLE_TAP_MS = 500;

/**
 * Ends with what only shows something, or as soon as the player taps twice: true, then the caller puts everything where it
 * belongs. Single taps are for those who already reach for the next cell.
 */
export async function finishOrDoubleTap(shown: Promise<unknown>): Promise<boolean> {
  const player = {};
  let last = Number.NEGATIVE_INFINITY;
  const tapped = new Promise<boolean>((resolve) => {
    const tap = () => {
      const now = ports.clock.now();
      if (now - last < DOUBLE_TAP_MS) resolve(true);
      last = now;
    };
    engine.touches.screen.on(TouchEvent.End, tap, player);
  });
  try {
    return await Promise.race([shown.then(() => false), tapped]);
  } finally {
    engine.touches.screen.offAll(player);
  }
}
