import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';

/**
 * If `up` is true, shows the player's coins, diamonds and energy above the dark background of a window. Taps on them
 * then have no effect. Otherwise moves them back.
 * `window`: the counters are directly above this node, so that a page that opens later covers them.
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
