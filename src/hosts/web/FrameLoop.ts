import { engine } from '#engine/Engine';

/** Steps the engine with the screen's own frames, at most as often as the engine wants. */
export class FrameLoop {
  /** The time of frames begins where the host likes, so only the first one tells. */
  private last: number | undefined;
  private request = 0;
  /** Moves by hand only, while a test or tool holds the time. */
  paused = false;

  start(): void {
    if (this.request) return;
    this.last = undefined;
    this.request = requestAnimationFrame(this.frame);
  }

  stop(): void {
    cancelAnimationFrame(this.request);
    this.request = 0;
  }

  private readonly frame = (now: number): void => {
    this.request = requestAnimationFrame(this.frame);
    const elapsed = now - (this.last ?? now - 1000 / engine.frameRate);
    // Screens faster than the game skip frames; the tolerance keeps 60 of 60.
    if (elapsed < 1000 / engine.frameRate - 3) return;
    this.last = now;
    if (!this.paused) engine.step(Math.max(0, elapsed) / 1000);
  };
}
