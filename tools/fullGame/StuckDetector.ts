import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { windowOf } from './ExploringBot';
import { openButtons, type ScreenState } from './readScreen';

/** Number of steps in a row that change nothing, after which the player counts as stuck. */
const MAX_FRUITLESS_STEPS = 80;
/** Number of moves during the same tutorial step, after which the player counts as stuck. */
const MAX_TUTORIAL_STEPS = 60;
/** If a window opens again this many times, each time right after a tap on it, the player counts as stuck. */
const MAX_WINDOW_RETURNS = 12;

/**
 * Detects that the player is stuck: nothing changes, a tutorial step does not end, or the same window opens again and
 * again.
 */
export class StuckDetector {
  readonly problems = new Set<string>();
  private before = '';
  private fruitlessSteps = 0;
  private guide: string | undefined;
  private tutorialSteps = 0;
  private windows: ReadonlySet<string> = new Set();
  private touchedWindow = '';
  private readonly returns = new Map<string, number>();

  /** Call this before each tap. */
  noteTouch(place: Point): void {
    this.touchedWindow = windowOf(engine.touches.topNodeAt(place)?.path ?? '');
  }

  /** Call this after each step of the player. */
  watch({ buttons, items, orders, stars, guide, board }: ScreenState): void {
    const windows = new Set(buttons.map(({ path }) => windowOf(path)));
    // Differs when a window loses or gets its buttons, for example because it waits for a video.
    const tappable = openButtons().length > 1;
    const now = JSON.stringify([[...windows], tappable, items.map(({ id }) => id), orders.length, stars, guide, board]);
    this.fruitlessSteps = now === this.before ? this.fruitlessSteps + 1 : 0;
    this.before = now;
    if (this.fruitlessSteps === MAX_FRUITLESS_STEPS)
      this.problems.add(`Nothing changes any more in ${[...windows]}, tutorial step ${guide}`);

    this.tutorialSteps = guide && guide === this.guide ? this.tutorialSteps + 1 : 0;
    this.guide = guide;
    if (this.tutorialSteps === MAX_TUTORIAL_STEPS)
      this.problems.add(`The tutorial step ${guide} does not end in ${[...windows]}`);

    const opened = [...windows].filter((window) => !this.windows.has(window));
    this.windows = windows;
    for (const window of opened) {
      const times = window === this.touchedWindow ? (this.returns.get(window) ?? 0) + 1 : 0;
      this.returns.set(window, times);
      if (times === MAX_WINDOW_RETURNS) this.problems.add(`${window} opens again and again`);
    }
  }
}
