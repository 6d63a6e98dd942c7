import { engine } from '#engine/Engine';
import { contextOf } from './openContext';

/**
 * While the graphics card is lost, the page's visibility is checked at this interval. `lost` is called after
 * `MAX_LOST_CHECKS` checks with a visible page.
 */
const CHECK_INTERVAL_MS = 1000;
const MAX_LOST_CHECKS = 5;

interface GraphicsCallbacks {
  /** Called when the page has been visible for a few seconds without the graphics card. */
  readonly lost: () => void;
  readonly back: () => void;
}

/**
 * Calls `lost` if the page is visible for several seconds without the graphics card, and `back` when the card is
 * available again.
 */
export function watchGraphics(canvas: HTMLCanvasElement, { lost, back }: GraphicsCallbacks): void {
  let timer: ReturnType<typeof setInterval> | undefined;
  const wait = () => {
    engine.touches.cancelAll();
    let seen = 0;
    clearInterval(timer);
    timer = setInterval(() => {
      if (document.visibilityState === 'visible') seen++;
      if (seen < MAX_LOST_CHECKS) return;
      clearInterval(timer);
      lost();
    }, CHECK_INTERVAL_MS);
  };
  canvas.addEventListener('webglcontextlost', wait);
  canvas.addEventListener('webglcontextrestored', () => {
    clearInterval(timer);
    back();
  });
  // The graphics card may have been lost before, while the fonts were being loaded.
  if (contextOf(canvas)?.isContextLost()) wait();
}
