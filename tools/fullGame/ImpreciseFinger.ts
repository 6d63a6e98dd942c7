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
const TREMBLE = 4;
const SLIP = [11, 29] as const;
const MISS = [5, 20] as const;
/** The steps of a flick, and the seconds of each. */
const [STEPS, STEP] = [4, 0.025];

export const between = (least: number, most: number): number => least + Math.random() * (most - least);

/** So far from there, in any direction. */
export const near = (place: Point, least: number, most: number): Point =>
  towards(place, between(least, most), between(0, 2 * Math.PI));

const towards = ({ x, y }: Point, way: number, angle: number): Point => ({
  x: x + way * Math.cos(angle),
  y: y + way * Math.sin(angle),
});

/** A thumb as people have it: it trembles and slips, misses by a little, flicks, and taps twice. */
export class Thumb {
  /** Every button that heard it since the last `watch`. */
  pressed: readonly Node[] = [];
  private muffled: Node | undefined;

  constructor(private readonly screen: Touchscreen) {
    const thumb = this;
    const { click } = Button.prototype;
    Button.prototype.click = function () {
      thumb.pressed = [...thumb.pressed, this.node];
      if (this.node !== thumb.muffled) click.call(this);
    };
  }

  wait(seconds: number): Promise<void> {
    return this.screen.wait(seconds);
  }

  async tap(place: Point): Promise<void> {
    await this.draw(place, near(place, 0, TREMBLE), between(0.04, 0.1));
  }

  async slip(place: Point): Promise<void> {
    await this.draw(place, near(place, ...SLIP), between(0.06, 0.25));
  }

  async tapTwice(place: Point): Promise<void> {
    await this.tap(place);
    await this.wait(between(0.05, 0.4));
    await this.tap(near(place, 0, 15));
  }

  /** Upwards, or downwards: the finger leaves with its speed. */
  async flick(from: Point, way: number): Promise<void> {
    const finger = this.screen.press(from);
    let place = from;
    for (let step = 1; step <= STEPS; step++) {
      await this.wait(STEP);
      place = { x: from.x, y: from.y + (way * step) / STEPS };
      this.screen.move(finger, place);
    }
    this.screen.lift(finger, place);
  }

  /** Where it lands who misses the button by a little, and where he touches it then. */
  missOf(button: Node): { readonly miss: Point; readonly hit: Point } {
    const angle = between(0, 2 * Math.PI);
    const { center } = button.worldBounds;
    let edge = 0;
    while (button.isTouchedAt(towards(center, edge, angle))) edge++;
    return {
      miss: towards(center, edge + between(...MISS), angle),
      hit: towards(center, edge - between(6, 15), angle),
    };
  }

  /** Answers which buttons were pressed meanwhile. `muffled` is heard, but does nothing. */
  async watch(run: () => Promise<unknown>, muffled?: Node): Promise<readonly Node[]> {
    this.pressed = [];
    this.muffled = muffled;
    const button = muffled?.getComponent(QXButton);
    const { onTouchEnd } = button ?? {};
    if (button) button.onTouchEnd = undefined;
    try {
      await run();
      return this.pressed;
    } finally {
      this.muffled = undefined;
      if (button) button.onTouchEnd = onTouchEnd;
    }
  }

  private async draw(from: Point, to: Point, seconds: number): Promise<void> {
    const finger = this.screen.press(from);
    await this.wait(seconds / 2);
    this.screen.move(finger, to);
    await this.wait(seconds / 2);
    this.screen.lift(finger, to);
  }
}
