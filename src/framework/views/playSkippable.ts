import { Button } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { type Touch, TouchEvent } from '#engine/Touches';
import { Entry } from '../Entry';
import { delayPromise } from '../utils/GameUtils';
import type { BaseView } from './BaseView';
import { blockInput } from './blockInput';
import { ViewManager } from './ViewManager';

/** Starts one animation. Returns undefined if there is nothing to show. */
export type SkippableStep = () => Promise<unknown> | undefined;

/**
 * Plays animations one after another, then calls `showEnd`. Skips the remaining animations if the player touches the
 * screen or leaves the page.
 *
 * `showEnd` shows at once what the animations show at their end. `isSkipped` is true if some of them have not ended.
 * `showEnd` is also called if an animation fails, but not if the page is destroyed.
 *
 * The touch also taps the button below it, but only if `isButtonAllowed` returns true for this button. So a double tap
 * cannot buy something again.
 */
export async function playSkippable(
  page: BaseView,
  steps: readonly SkippableStep[],
  showEnd: (isSkipped: boolean) => void,
  isButtonAllowed: (button: Node) => boolean = () => false,
): Promise<void> {
  const player = {};
  let isTouched = false;
  let isSkipped = true;
  const touched = new Promise<void>((resolve) => {
    const end = (touch: Touch) => {
      if (isTouched || touch.stopped) return;
      isTouched = true;
      Entry.getManager(ViewManager)?.touchGuard.recordTap(touch);
      resolve();
      // The first node is the mask that blocks touches.
      const [, below] = engine.touches.nodesAt(touch.location);
      const button = below?.getComponent(Button);
      if (button && isButtonAllowed(button.node)) tapWhenLifted(touch, button);
    };
    engine.touches.screen.on(TouchEvent.Start, end, player);
  });
  const play = async () => {
    for (const step of steps) {
      if (isTouched || !page.isActive()) return;
      await step();
    }
    isSkipped = false;
  };
  try {
    await blockInput(() => Promise.race([play(), touched]));
  } finally {
    // Waits until a closing page has closed, so that it does not change while it is still visible.
    while (page.isClosing) await delayPromise(0.1);
    engine.touches.screen.offAll(player);
    if (page.isValid()) showEnd(isSkipped);
  }
}

/** Taps the button when the finger is lifted, unless the finger has moved. */
function tapWhenLifted(touch: Touch, button: Button): void {
  const { screen } = engine.touches;
  const end = (ended: Touch) => {
    if (ended !== touch) return;
    screen.offAll(touch);
    if (touch.lifted && touch.isStill) button.tap();
  };
  for (const type of [TouchEvent.End, TouchEvent.Cancel]) screen.on(type, end, touch);
}
