import { loadItemSprite } from '#board/items/itemPictures';
import { startGuide } from '#common/guides';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { EventName } from '#framework/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { registerClass } from '#framework/registry';
import { ChildView } from '#framework/views/ChildView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';

export enum AnimationType {
  /** Shows the picture of the item that was won. */
  MID_AUTUMN_ANIMATION = 1,
  /** Its arrival may start the guide to the event's orders. */
  HALLOWEEN_ANIMATION = 2,
  NEWYEAR_ANIMATION = 3,
}

export interface GetItemFlight {
  /** Without one the picture of the template stays. */
  readonly itemId: string;
  /** Both in the world. */
  readonly start: Point;
  readonly target: Point;
  readonly showAudio: boolean;
}

const RISE = 80;
const TURN = 5;
const SHRINK = 0.1;
/** This step of the guide wants the picture gone. */
const HURRIED_BY = '210096';
/** One flight in so many sounds like a hammer. */
const HAMMER = 5;

/** Flies something won for an event from where it was earned to the event's entrance; the node goes with it. */
@registerClass('MidAutumnGetItemAnimation')
export class MidAutumnGetItemAnimation extends ChildView {
  /** Flights of the run that have the hammer's sound among theirs. */
  private static hammers = 0;
  type = AnimationType.MID_AUTUMN_ANIMATION;
  private flight: Tween<Node> | undefined;

  override onInit(): void {
    this.addEventListener(EventName.GUIDE_STEP, ({ step }) => {
      if (step === HURRIED_BY) this.flight?.stop();
    });
  }

  setAnimationParam(itemId: string, start: Point, target: Point, onArrive?: () => void): Promise<void> {
    return this.showAnimationParam({ itemId, start, target, showAudio: true }, onArrive);
  }

  /** Ends when the picture has arrived and gone; `onArrive` runs once, however the flight ended. */
  async showAnimationParam({ itemId, start, target, showAudio }: GetItemFlight, onArrive?: () => void): Promise<void> {
    if (itemId && this.type === AnimationType.MID_AUTUMN_ANIMATION) this.showItem(itemId);
    this.sound(showAudio);
    this.flight = this.fly(start, target);
    await this.flight.finished();
    this.flight = undefined;
    if (this.type === AnimationType.HALLOWEEN_ANIMATION) startGuide('checkHalloweenTaskGuide');
    const gone = this.shrink();
    onArrive?.();
    await gone;
    this.destroy();
  }

  private fly(start: Point, target: Point): Tween<Node> {
    const { boundNode } = this;
    const place = (world: Point) => boundNode.parent?.toLocal(world) ?? world;
    const from = place(start);
    boundNode.scale = 0;
    boundNode.position = from;
    const light = this.getNodeWithName('light');
    if (light) tween(light).by(TURN, { angle: -180 }).repeatForever().start();
    const opacity = boundNode.getComponent(Opacity);
    if (opacity) {
      opacity.opacity = 0;
      tween(opacity).to(0.5, { opacity: 255 }).start();
    }
    return tween(boundNode)
      .to(0.5, { y: from.y + RISE, scale: 1 })
      .delay(0.5)
      .to(1, place(target), { easing: 'quartIn' })
      .start();
  }

  private async shrink(): Promise<void> {
    const light = this.getNodeWithName('light');
    if (light) {
      engine.tweens.stopAllByTarget(light);
      tween(light).to(SHRINK, { scale: 0 }).start();
    }
    const icon = this.getNodeWithName('icon');
    if (icon) await tween(icon).to(SHRINK, { scale: 0 }).start().finished();
  }

  private showItem(itemId: string): void {
    const sprite = this.getComponentWithName('sprite', Sprite);
    if (sprite) void showPictureWhenLoaded(sprite, () => loadItemSprite(itemId));
  }

  private sound(isHeard: boolean): void {
    const hasHammer =
      this.type !== AnimationType.MID_AUTUMN_ANIMATION && MidAutumnGetItemAnimation.hammers++ % HAMMER === 0;
    if (isHeard) playSound(hasHammer ? AudioPath.MINI_HAMMER_COME : AudioPath.SET_COMPLETED);
  }
}
