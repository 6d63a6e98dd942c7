import { engine } from '#engine/Engine';
import { contextOf } from './openContext';

/** Milliseconds between two looks; so many of them the player sees no picture before something is done. */
const CHECK_INTERVAL_MS = 1000;
const MAX_LOST_CHECKS = 5;

interface GraphicsCallbacks {
  /** The picture stays away. */
  readonly lost: () => void;
  readonly back: () => void;
}

/** A phone may take the graphics card away from a page, for a moment or for good. The renderer hides the canvas meanwhile. */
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
  // It may have gone while the fonts came.
  if (contextOf(canvas)?.isContextLost()) wait();
}
