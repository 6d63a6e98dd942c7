import { Button } from '#engine/components/Button';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { QXButton } from '#framework/widgets/QXButton';

/** Touches the game, in a browser page or without one. Points are in world coordinates, and seconds are game time. */
export interface Touchscreen {
  press(place: Point): number;
  move(finger: number, place: Point): void;
  lift(finger: number, place: Point): void;
  wait(seconds: number): Promise<void>;
}

/** Largest movement of the finger during a tap, in design units. The two distances below are in design units, too. */
const TAP_OFFSET = 4;
const SLIP_OFFSET = [11, 29] as const;
const MISS_DISTANCE = [5, 20] as const;
const [FLICK_STEPS, FLICK_STEP_SECONDS] = [4, 0.025];

export const randomBetween = (least: number, most: number): number => least + Math.random() * (most - least);

/** Returns a random point that is between `least` and `most` design units away from `place`. */
export const pointNear = (place: Point, least: number, most: number): Point =>
  pointTowards(place, randomBetween(least, most), randomBetween(0, 2 * Math.PI));

const pointTowards = ({ x, y }: Point, way: number, angle: number): Point => ({
  x: x + way * Math.cos(angle),
  y: y + way * Math.sin(angle),
});

/** Touches the game like a real finger: it trembles, slips, misses buttons, flicks and taps twice. */
export class ImpreciseFinger {
  /** Buttons that were clicked since the start of the last `recordClicks`. */
  clickedButtons: readonly Node[] = [];
  private ignoredButton: Node | undefined;

  constructor(private readonly screen: Touchscreen) {
    const thumb = this;
    const { click } = Button.prototype;
    Button.prototype.click = function () {
      thumb.clickedButtons = [...thumb.clickedButtons, this.node];
      if (this.node !== thumb.ignoredButton) click.call(this);
    };
  }

  wait(seconds: number): Promise<void> {
    return this.screen.wait(seconds);
  }

  async tap(place: Point): Promise<void> {
    await this.touch(place, pointNear(place, 0, TAP_OFFSET), randomBetween(0.04, 0.1));
  }

  async slip(place: Point): Promise<void> {
    await this.touch(place, pointNear(place, ...SLIP_OFFSET), randomBetween(0.06, 0.25));
  }

  async tapTwice(place: Point): Promise<void> {
    await this.tap(place);
    await this.wait(randomBetween(0.05, 0.4));
    await this.tap(pointNear(place, 0, 15));
  }

  /**
   * Moves the finger up by `way` design units, or down if `way` is negative. The movement is quick, and the finger is
   * lifted without a pause.
   */
  async flick(from: Point, way: number): Promise<void> {
    const finger = this.screen.press(from);
    let place = from;
    for (let step = 1; step <= FLICK_STEPS; step++) {
      await this.wait(FLICK_STEP_SECONDS);
      place = { x: from.x, y: from.y + (way * step) / FLICK_STEPS };
      this.screen.move(finger, place);
    }
    this.screen.lift(finger, place);
  }

  /** Returns a point just outside of the button, and a point inside of it for the second try. */
  aimBeside(button: Node): { readonly miss: Point; readonly hit: Point } {
    const angle = randomBetween(0, 2 * Math.PI);
    const { center } = button.worldBounds;
    let edge = 0;
    while (button.isTouchedAt(pointTowards(center, edge, angle))) edge++;
    return {
      miss: pointTowards(center, edge + randomBetween(...MISS_DISTANCE), angle),
      hit: pointTowards(center, edge - randomBetween(6, 15), angle),
    };
  }

  /** Returns the buttons that are clicked during `run`. A click on `ignoredButton` is recorded, but has no effect. */
  async recordClicks(run: () => Promise<unknown>, ignoredButton?: Node): Promise<readonly Node[]> {
    this.clickedButtons = [];
    this.ignoredButton = ignoredButton;
    const button = ignoredButton?.getComponent(QXButton);
    const { onTouchEnd } = button ?? {};
    if (button) button.onTouchEnd = undefined;
    try {
      await run();
      return this.clickedButtons;
    } finally {
      this.ignoredButton = undefined;
      if (button) button.onTouchEnd = onTouchEnd;
    }
  }

  private async touch(from: Point, to: Point, seconds: number): Promise<void> {
    const finger = this.screen.press(from);
    await this.wait(seconds / 2);
    this.screen.move(finger, to);
    await this.wait(seconds / 2);
    this.screen.lift(finger, to);
  }
}
