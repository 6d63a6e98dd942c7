import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { windowOf } from './ExploringBot';
import type { Sight } from './readScreen';

/** Things that a player does in vain until he feels locked in. */
const DEAF = 80;
/** The same for a guide that does not let go of him. */
const LED = 60;
/** So often a window may come back to whoever has just answered it. */
const BACK = 12;

/** Notices what holds a player up: nothing answers, a guide never ends, or the same window comes again and again. */
export class Patience {
  readonly lost = new Set<string>();
  private before = '';
  private vain = 0;
  private guide: string | undefined;
  private led = 0;
  private windows: ReadonlySet<string> = new Set();
  private answered = '';
  private readonly returns = new Map<string, number>();

  /** Before a finger touches this place. */
  touch(place: Point): void {
    this.answered = windowOf(engine.touches.top(place)?.path ?? '');
  }

  /** After each thing that he does. */
  watch({ buttons, items, orders, stars, guide, board }: Sight): void {
    const windows = new Set(buttons.map(({ path }) => windowOf(path)));
    const now = JSON.stringify([[...windows], items.map(({ id }) => id), orders.length, stars, guide, board]);
    this.vain = now === this.before ? this.vain + 1 : 0;
    this.before = now;
    if (this.vain === DEAF) this.lost.add(`Nothing answers any more in ${[...windows]}, guide ${guide}`);

    this.led = guide && guide === this.guide ? this.led + 1 : 0;
    this.guide = guide;
    if (this.led === LED) this.lost.add(`The guide ${guide} does not end in ${[...windows]}`);

    const come = [...windows].filter((window) => !this.windows.has(window));
    this.windows = windows;
    for (const window of come) {
      const times = window === this.answered ? (this.returns.get(window) ?? 0) + 1 : 0;
      this.returns.set(window, times);
      if (times === BACK) this.lost.add(`${window} comes again and again`);
    }
  }
}
