import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';

/**
 * Shows the player's coins, diamonds and energy above the dark background of a window. Taps on them have no effect.
 * With `window`, they are directly above it, so that a page that opens later covers them.
 */
export function setCountersAboveDim(up: boolean, window?: Node): void {
  const bar = Entry.getController('StatusBarViewController');
  if (up) {
    if (window) bar?.moveAbove(window);
    else bar?.moveToTopLayer();
    bar?.showMask();
  } else {
    bar?.moveback();
    bar?.hideMask();
  }
}
