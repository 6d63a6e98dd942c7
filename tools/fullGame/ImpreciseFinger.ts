import { Button } from '#engine/components/Button';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { QXButton } from '#framework/widgets/QXButton';

/** Fingers on the glass, with or without a page. Places are those of the world, seconds those of the game. */
export interface Touchscreen {
  press(place: Point): number;
  move(finger: number, place: Point): void;
  lift(finger: number, place: Point): void;
  wait(seconds: number): Promise<void>;
}

/** Design units. */
const TAP_OFFSET = 4;
const SLIP_OFFSET = [11, 29] as const;
const MISS_DISTANCE = [5, 20] as const;
/** The steps of a flick, and the seconds of each. */
const [FLICK_STEPS, FLICK_STEP_SECONDS] = [4, 0.025];

export const randomBetween = (least: number, most: number): number => least + Math.random() * (most - least);

/** So far from there, in any direction. */
export const pointNear = (place: Point, least: number, most: number): Point =>
  pointTowards(place, randomBetween(least, most), randomBetween(0, 2 * Math.PI));

const pointTowards = ({ x, y }: Point, way: number, angle: number): Point => ({
  x: x + way * Math.cos(angle),
  y: y + way * Math.sin(angle),
});

/** A thumb as people have it: it trembles and slips, misses by a little, flicks, and taps twice. */
export class ImpreciseFinger {
  /** Every button that heard it since the last `watch`. */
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

  /** Upwards, or downwards: the finger leaves with its speed. */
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

  /** Where it lands who misses the button by a little, and where he touches it then. */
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

  /** Answers which buttons were pressed meanwhile. `muffled` is heard, but does nothing. */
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
