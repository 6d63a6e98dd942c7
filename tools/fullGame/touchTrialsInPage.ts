import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { isDownloading } from '#framework/assets/downloadPart';
import type { WebHost } from '#hosts/web/WebHost';
import { ImpreciseFinger, type Touchscreen } from './ImpreciseFinger';
import { countTrials, createTouchTrials, type ResultCounts } from './touchTrials';
import { WindowOpener } from './WindowOpener';

/* This file runs in the browser page. It touches the canvas with an imprecise finger. */

const FRAME_SECONDS = 1 / 30;

const nextTask = (): Promise<void> => new Promise((done) => setTimeout(done));

/** Sends touch events to the canvas. Game time continues only in `wait`, so a busy machine makes no difference. */
class CanvasFinger implements Touchscreen {
  private fingers = 0;

  constructor() {
    engine.timeScale = 0;
    // Stops drawing, because the test does not need pictures.
    this.host.renderer.isTurnedOff = true;
  }

  press(place: Point): number {
    const finger = ++this.fingers;
    this.dispatch('pointerdown', finger, place);
    return finger;
  }

  move(finger: number, place: Point): void {
    this.dispatch('pointermove', finger, place);
  }

  lift(finger: number, place: Point): void {
    this.dispatch('pointerup', finger, place);
  }

  async wait(seconds: number): Promise<void> {
    for (let left = seconds; left > 0; left -= FRAME_SECONDS) {
      engine.timeScale = 1;
      engine.step(Math.min(left, FRAME_SECONDS));
      engine.timeScale = 0;
      do await nextTask();
      while (isDownloading() || engine.assets.downloads.count);
    }
  }

  private get host(): WebHost {
    return engine.host as WebHost;
  }

  private dispatch(type: string, pointerId: number, place: Point): void {
    const { canvas } = this.host;
    const { left, top } = canvas.getBoundingClientRect();
    const { x, y } = engine.screen.toWindow(place);
    const where = { clientX: x + left, clientY: y + top };
    canvas.dispatchEvent(new PointerEvent(type, { pointerId, pointerType: 'touch', bubbles: true, ...where }));
  }
}

/** Runs the trials that have `word` in their name. */
export async function runTouchTrials(times: number, word: string): Promise<Record<string, ResultCounts>> {
  const screen = new CanvasFinger();
  const trials = Object.entries(createTouchTrials(new ImpreciseFinger(screen), new WindowOpener(screen)));
  return countTrials(Object.fromEntries(trials.filter(([what]) => what.includes(word))), times);
}
