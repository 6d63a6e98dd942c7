import { engine } from '#engine/Engine';
import { TouchEvent } from '#engine/Touches';
import type { BaseView } from './BaseView';
import { blockInput } from './blockInput';

/** Nothing when there is nothing to show. */
export type TourStep = () => Promise<unknown> | undefined;

/**
 * Plays, step by step, what only shows something on a page. The first touch ends it, wherever it falls, and presses
 * nothing: then the answer is true, and the caller puts everything where it belongs. It also ends with its page.
 */
export async function tour(page: BaseView, steps: readonly TourStep[]): Promise<boolean> {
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
    for (const step of steps) if (!isTouched && page.isActive()) await step();
  };
  try {
    await blockInput(() => Promise.race([play(), touched]));
    return isTouched;
  } finally {
    engine.touches.screen.offAll(player);
  }
}
