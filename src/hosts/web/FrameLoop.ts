import { engine } from '#engine/Engine';
import { TouchEvent } from '#engine/Touches';

/** Seconds without a finger after which half of the frames will do: then only what repeats for ever still moves. */
const IDLE_SECONDS = 5;
const TOUCH_EVENTS = [TouchEvent.Start, TouchEvent.Move, TouchEvent.End] as const;

/** Steps the engine with the screen's own frames, at most as often as the engine wants. */
export class FrameLoop {
  /** The time of frames begins where the host likes, so only the first one tells. */
  private last: number | undefined;
  private request = 0;
  private touchedAt = 0;
  /** Moves by hand only, while a test or tool holds the time. */
  paused = false;

  start(): void {
    if (this.request) return;
    this.last = undefined;
    this.request = requestAnimationFrame(this.frame);
    // Mini games have no page to listen to.
    for (const type of TOUCH_EVENTS) engine.touches.screen.on(type, this.onTouch, this);
  }

  stop(): void {
    cancelAnimationFrame(this.request);
    this.request = 0;
    for (const type of TOUCH_EVENTS) engine.touches.screen.off(type, this.onTouch, this);
  }

  private get frameRate(): number {
    const isCalm = engine.time - this.touchedAt > IDLE_SECONDS && !engine.watched.size && !engine.tweens.ending;
    return isCalm ? engine.frameRate / 2 : engine.frameRate;
  }

  private readonly onTouch = (): void => {
    this.touchedAt = engine.time;
  };

  private readonly frame = (now: number): void => {
    this.request = requestAnimationFrame(this.frame);
    const length = 1000 / this.frameRate;
    const elapsed = now - (this.last ?? now - length);
    // Screens faster than the game skip frames; the tolerance keeps 60 of 60.
    if (elapsed < length - 3) return;
    this.last = now;
    if (!this.paused) engine.step(Math.max(0, elapsed) / 1000);
  };
}
