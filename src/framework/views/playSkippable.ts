import { Button } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { type Touch, TouchEvent } from '#engine/Touches';
import { Entry } from '../Entry';
import { delayPromise } from '../GameUtils';
import type { BaseView } from './BaseView';
import { blockInput } from './blockInput';
import { ViewManager } from './ViewManager';

/** Nothing when there is nothing to show. */
export type SkippableStep = () => Promise<unknown> | undefined;

/**
 * Plays, step by step, what only shows something on a page. The first touch that is meant ends it, wherever it falls: then
 * the answer is true, and the caller puts everything where it belongs. A tap presses nothing but the buttons that `counts`
 * names, like `isCloseButton`: where something was drawn or paid, the second half of a double tap must not do it again. It also
 * ends with its page.
 */
export async function playSkippable(
  page: BaseView,
  steps: readonly SkippableStep[],
  counts: (button: Node) => boolean = () => false,
): Promise<boolean> {
  const player = {};
  let isTouched = false;
  const touched = new Promise<void>((resolve) => {
    const end = (touch: Touch) => {
      if (isTouched || touch.stopped) return;
      isTouched = true;
      Entry.getManager(ViewManager)?.touchGuard.recordTap(touch);
      resolve();
      // On top lies what keeps fingers off.
      const [, below] = engine.touches.under(touch.location);
      const button = below?.getComponent(Button);
      if (button && counts(button.node)) tapWith(touch, button);
    };
    engine.touches.screen.on(TouchEvent.Start, end, player);
  });
  const play = async () => {
    for (const step of steps) if (!isTouched && page.isActive()) await step();
  };
  try {
    await blockInput(() => Promise.race([play(), touched]));
    // Whoever has left hears no more of it.
    while (page.isClosing) await delayPromise(0.1);
    return isTouched;
  } finally {
    engine.touches.screen.offAll(player);
  }
}

/** When the finger lifts; a swipe taps nothing. */
function tapWith(touch: Touch, button: Button): void {
  const { screen } = engine.touches;
  const end = (ended: Touch) => {
    if (ended !== touch) return;
    screen.offAll(touch);
    if (touch.lifted && touch.isStill) button.tap();
  };
  for (const type of [TouchEvent.End, TouchEvent.Cancel]) screen.on(type, end, touch);
}
