import { Entry } from '#framework/Entry';

interface Counters {
  moveToTopLayer(): void;
  moveback(): void;
  showMask(): void;
  hideMask(): void;
}

/** What is paid with stays bright, above the dim of a window; taps go to this window alone. */
export function liftCounters(up: boolean): void {
  const bar = Entry.getController<Counters>('StatusBarViewController');
  if (up) {
    bar?.moveToTopLayer();
    bar?.showMask();
  } else {
    bar?.moveback();
    bar?.hideMask();
  }
}
