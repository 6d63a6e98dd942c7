import { engine } from '#engine/Engine';
import { TouchEvent } from '#engine/Touches';
import { blockInput } from './blockInput';

/**
 * Plays, step by step, what only shows something. The first touch ends it, wherever it falls, and presses nothing: then
 * the answer is true, and the caller puts everything where it belongs.
 */
export async function tour(steps: readonly (() => Promise<unknown> | undefined)[]): Promise<boolean> {
  const player = {};
  let isTouched = false;
  const touched = new Promise<void>((resolve) => {
    const end = () => {
      isTouched = true;
      resolve();
    };
    engine.touches.screen.once(TouchEvent.Start, end, player);
  });
  const play = async () => {
    for (const step of steps) if (!isTouched) await step();
  };
  try {
    await blockInput(() => Promise.race([play(), touched]));
    return isTouched;
  } finally {
    engine.touches.screen.offAll(player);
  }
}
