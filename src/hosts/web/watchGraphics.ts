import { engine } from '#engine/Engine';
import { contextOf } from './openContext';

/** Milliseconds between two looks; so many of them the player sees no picture before something is done. */
const LOOK = 1000;
const PATIENCE = 5;

interface Answers {
  /** The picture stays away. */
  readonly lost: () => void;
  readonly back: () => void;
}

/** A phone may take the graphics card away from a page, for a moment or for good. The renderer hides the canvas meanwhile. */
export function watchGraphics(canvas: HTMLCanvasElement, { lost, back }: Answers): void {
  let timer: ReturnType<typeof setInterval> | undefined;
  const wait = () => {
    engine.touches.cancelAll();
    let seen = 0;
    clearInterval(timer);
    timer = setInterval(() => {
      if (document.visibilityState === 'visible') seen++;
      if (seen < PATIENCE) return;
      clearInterval(timer);
      lost();
    }, LOOK);
  };
  canvas.addEventListener('webglcontextlost', wait);
  canvas.addEventListener('webglcontextrestored', () => {
    clearInterval(timer);
    back();
  });
  // It may have gone while the fonts came.
  if (contextOf(canvas)?.isContextLost()) wait();
}
