import { Entry } from '#framework/Entry';

/** What is paid with stays bright, above the dim of a window; taps go to this window alone. */
export function liftCounters(up: boolean): void {
  const bar = Entry.getController('StatusBarViewController');
  if (up) {
    bar?.moveToTopLayer();
    bar?.showMask();
  } else {
    bar?.moveback();
    bar?.hideMask();
  }
}
