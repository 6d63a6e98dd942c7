import { engine } from '#engine/Engine';

/** Steps the engine with the screen's own frames, at most as often as the engine wants. */
export class FrameLoop {
  private last = 0;
  private request = 0;
  /** Moves by hand only, while a test or tool holds the time. */
  paused = false;

  start(): void {
    if (this.request) return;
    this.last = performance.now();
    this.request = requestAnimationFrame(this.frame);
  }

  stop(): void {
    cancelAnimationFrame(this.request);
    this.request = 0;
  }

  private readonly frame = (now: number): void => {
    this.request = requestAnimationFrame(this.frame);
    const elapsed = now - this.last;
    // Screens faster than the game skip frames; the tolerance keeps 60 of 60.
    if (elapsed < 1000 / engine.frameRate - 3) return;
    this.last = now;
    if (!this.paused) engine.step(Math.max(0, elapsed) / 1000);
  };
}
