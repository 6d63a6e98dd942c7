import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { windowOf } from './ExploringBot';
import type { ScreenState } from './readScreen';

/** Things that a player does in vain until he feels locked in. */
const MAX_FRUITLESS_STEPS = 80;
/** The same for a guide that does not let go of him. */
const MAX_TUTORIAL_STEPS = 60;
/** So often a window may come back to whoever has just answered it. */
const MAX_WINDOW_RETURNS = 12;

/** Notices what holds a player up: nothing answers, a guide never ends, or the same window comes again and again. */
export class StuckDetector {
  readonly problems = new Set<string>();
  private before = '';
  private fruitlessSteps = 0;
  private guide: string | undefined;
  private tutorialSteps = 0;
  private windows: ReadonlySet<string> = new Set();
  private touchedWindow = '';
  private readonly returns = new Map<string, number>();

  /** Before a finger touches this place. */
  noteTouch(place: Point): void {
    this.touchedWindow = windowOf(engine.touches.top(place)?.path ?? '');
  }

  /** After each thing that he does. */
  watch({ buttons, items, orders, stars, guide, board }: ScreenState): void {
    const windows = new Set(buttons.map(({ path }) => windowOf(path)));
    const now = JSON.stringify([[...windows], items.map(({ id }) => id), orders.length, stars, guide, board]);
    this.fruitlessSteps = now === this.before ? this.fruitlessSteps + 1 : 0;
    this.before = now;
    if (this.fruitlessSteps === MAX_FRUITLESS_STEPS)
      this.problems.add(`Nothing answers any more in ${[...windows]}, guide ${guide}`);

    this.tutorialSteps = guide && guide === this.guide ? this.tutorialSteps + 1 : 0;
    this.guide = guide;
    if (this.tutorialSteps === MAX_TUTORIAL_STEPS)
      this.problems.add(`The guide ${guide} does not end in ${[...windows]}`);

    const opened = [...windows].filter((window) => !this.windows.has(window));
    this.windows = windows;
    for (const window of opened) {
      const times = window === this.touchedWindow ? (this.returns.get(window) ?? 0) + 1 : 0;
      this.returns.set(window, times);
      if (times === MAX_WINDOW_RETURNS) this.problems.add(`${window} comes again and again`);
    }
  }
}
