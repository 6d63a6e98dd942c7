import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { isDownloading } from '#framework/downloadPart';
import type { WebHost } from '#hosts/web/WebHost';
import { Thumb, type Touchscreen } from './ImpreciseFinger';
import { countTrials, type Tally, thumbTrials } from './touchTrials';
import { Windows } from './WindowOpener';

/*
 * What runs in the page beside the game: a thumb that touches the canvas where a finger would.
 */

const FRAME = 1 / 30;

const turn = (): Promise<void> => new Promise((done) => setTimeout(done));

/** Touches as the browser tells of them. Only here does the game's time go on, so that a busy machine makes no difference. */
class Canvas implements Touchscreen {
  private fingers = 0;

  constructor() {
    engine.timeScale = 0;
    // Nobody looks.
    this.host.renderer.resting = true;
  }

  press(place: Point): number {
    const finger = ++this.fingers;
    this.tell('pointerdown', finger, place);
    return finger;
  }

  move(finger: number, place: Point): void {
    this.tell('pointermove', finger, place);
  }

  lift(finger: number, place: Point): void {
    this.tell('pointerup', finger, place);
  }

  async wait(seconds: number): Promise<void> {
    for (let left = seconds; left > 0; left -= FRAME) {
      engine.timeScale = 1;
      engine.step(Math.min(left, FRAME));
      engine.timeScale = 0;
      do await turn();
      while (isDownloading() || engine.assets.downloads.count);
    }
  }

  private get host(): WebHost {
    return engine.host as WebHost;
  }

  private tell(type: string, pointerId: number, place: Point): void {
    const { canvas } = this.host;
    const { left, top } = canvas.getBoundingClientRect();
    const { x, y } = engine.screen.toWindow(place);
    const where = { clientX: x + left, clientY: y + top };
    canvas.dispatchEvent(new PointerEvent(type, { pointerId, pointerType: 'touch', bubbles: true, ...where }));
  }
}

/** Only what has `word` in its name. */
export async function playThumb(times: number, word: string): Promise<Record<string, Tally>> {
  const screen = new Canvas();
  const trials = Object.entries(thumbTrials(new Thumb(screen), new Windows(screen)));
  return countTrials(Object.fromEntries(trials.filter(([what]) => what.includes(word))), times);
}
