import type { Page } from 'playwright';
import { type PagePoint, Player } from '../Player';
import type { SafariBrowser } from './SafariBrowser';

/** Number of points that a dragging finger touches after the first one. */
const STEPS = 8;

/** Plays the tutorial in the engine of Safari. The other methods of `Player` need Chromium. */
export class SafariPlayer extends Player {
  constructor(private readonly browser: SafariBrowser) {
    super(browser as unknown as Page);
  }

  override drag(start: PagePoint, end: PagePoint): Promise<void> {
    const points = Array.from({ length: STEPS + 1 }, (_, step) => ({
      x: start.x + ((end.x - start.x) * step) / STEPS,
      y: start.y + ((end.y - start.y) * step) / STEPS,
    }));
    return this.browser.touch(...points);
  }
}
