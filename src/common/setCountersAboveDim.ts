import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';

/**
 * If `up` is true, shows the counters of the status bar above the dark background of a window, and ignores taps on
 * them. Otherwise moves them back.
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
