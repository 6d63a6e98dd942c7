import { engine } from '#engine/Engine';
import { contextOf } from './openContext';

/**
 * While the graphics card is lost, the page's visibility is checked at this interval. `onLost` is called after
 * `MAX_LOST_CHECKS` checks with a visible page.
 */
const CHECK_INTERVAL_MS = 1000;
const MAX_LOST_CHECKS = 5;

interface GraphicsCallbacks {
  /** Called when the page has been visible for a few seconds without the graphics card. */
  readonly onLost: () => void;
  readonly onRestored: () => void;
}

/**
 * Calls `onLost` if the page is visible for several seconds without the graphics card, and `onRestored` when the card
 * is available again.
 */
export function watchGraphics(canvas: HTMLCanvasElement, { onLost, onRestored }: GraphicsCallbacks): void {
  let timer: ReturnType<typeof setInterval> | undefined;
  const startChecks = () => {
    engine.touches.cancelAll();
    let visibleChecks = 0;
    clearInterval(timer);
    timer = setInterval(() => {
      if (document.visibilityState === 'visible') visibleChecks++;
      if (visibleChecks < MAX_LOST_CHECKS) return;
      clearInterval(timer);
      onLost();
    }, CHECK_INTERVAL_MS);
  };
  canvas.addEventListener('webglcontextlost', startChecks);
  canvas.addEventListener('webglcontextrestored', () => {
    clearInterval(timer);
    onRestored();
  });
  // The graphics card may have been lost before, while the fonts were being loaded.
  if (contextOf(canvas)?.isContextLost()) startChecks();
}
