import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';

/**
 * What is paid with stays bright, above the dim of a window; taps go to this window alone. Over a window of their own
 * layer the counters lie right above it, so that they never cover the way out of a page that opens later.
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
