import { engine } from '#engine/Engine';
import { TouchEvent } from '#engine/Touches';
import { ports } from '#framework/host/ports';

const DOUBLE_TAP_MS = 500;

/**
 * Waits until an animation ends or the player double-taps. Returns true after a double tap: the caller must then show
 * the final state. A single tap has no effect, because it may be meant for the next cell.
 */
export async function finishOrDoubleTap(animation: Promise<unknown>): Promise<boolean> {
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
    return await Promise.race([animation.then(() => false), tapped]);
  } finally {
    engine.touches.screen.offAll(player);
  }
}
