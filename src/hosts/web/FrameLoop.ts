import { engine } from '#engine/Engine';
import { TouchEvent } from '#engine/Touches';

/** Seconds without a touch until the frame rate may be halved. */
const IDLE_SECONDS = 5;
/**
 * A frame is not skipped if it comes at most this much too early. With 3 ms, screens with 75 to 90 Hz would show only every
 * second frame.
 */
const TOLERANCE_MS = 6;
const TOUCH_EVENTS = [TouchEvent.Start, TouchEvent.Move, TouchEvent.End] as const;

/** Steps the engine when the screen draws a new frame. Skips frames to limit the frame rate. */
export class FrameLoop {
  /** Time of the last frame that was not skipped, in milliseconds. undefined until the first frame after `start`. */
  private lastFrameTime: number | undefined;
  private request = 0;
  private touchedAt = 0;
  paused = false;

  start(): void {
    if (this.request) return;
    this.lastFrameTime = undefined;
    this.request = requestAnimationFrame(this.frame);
    // Uses the engine's touches, because mini games have no DOM events.
    for (const type of TOUCH_EVENTS) engine.touches.screen.on(type, this.onTouch, this);
  }

  stop(): void {
    cancelAnimationFrame(this.request);
    this.request = 0;
    for (const type of TOUCH_EVENTS) engine.touches.screen.off(type, this.onTouch, this);
  }

  private get frameRate(): number {
    const isIdle = engine.time - this.touchedAt > IDLE_SECONDS && !engine.watched.size && !engine.tweens.finiteCount;
    return isIdle ? engine.frameRate / 2 : engine.frameRate;
  }

  private readonly onTouch = (): void => {
    this.touchedAt = engine.time;
  };

  /** Uses the clock if the runtime does not pass the time of the frame. Some mini games don't get it. */
  private readonly frame = (now = engine.host.clock.now()): void => {
    this.request = requestAnimationFrame(this.frame);
    const length = 1000 / this.frameRate;
    const elapsed = now - (this.lastFrameTime ?? now - length);
    // Skips frames if the screen is faster than the game. `elapsed` is negative if the phone's clock was set back.
    if (elapsed >= 0 && elapsed < length - TOLERANCE_MS) return;
    this.lastFrameTime = now;
    if (!this.paused) engine.step(Math.max(0, elapsed) / 1000);
  };
}
