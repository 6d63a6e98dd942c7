/*
 * Plays the flight of one item icon: it fades in while rising, pauses, moves to the target and
 * shrinks. `showAnimationParam` stores the resolver of its promise in `completion`, and
 * `onDestroy` calls it, so an early end also resolves the promise. `flight` is set only until the
 * shrinking starts, which tells the tutorial listener whether there is still something to stop.
 * Set `type` before the start, because it selects the sound and whether the item's picture is
 * loaded.
 */
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { ChildView } from '#framework/views/ChildView';
import { loadItemPicture } from './itemPicture';

export enum GetAnimationType {
  COMMON = 0,
  MID_AUTUMN_ANIMATION = 1,
  HALLOWEEN_ANIMATION = 2,
}

export interface ItemFlight {
  readonly itemId: string;
  readonly start: Point;
  readonly target: Point;
}

/** Id of the tutorial step that ends the animation early. The current table "guides" does not have this step. */
const SKIPPING_TUTORIAL_STEP = '210096';

/** Moves a glowing icon to a target. There the icon shrinks, and this view is destroyed. */
@registerClass('GetItemAnimation')
export class GetItemAnimation extends ChildView {
  type: GetAnimationType | undefined;
  private flight: Tween<Node> | undefined;
  private completion: (() => void) | undefined;

  override onInit(): void {
    this.addEventListener(EventName.GUIDE_STEP, ({ step }) => {
      if (step !== SKIPPING_TUTORIAL_STEP || !this.flight) return;
      // Stopping the tween also drops its last step, so `onArrive` is not called when the tutorial
      // ends the flight early.
      this.flight.stop();
      this.shrinkAndDestroy();
    });
  }

  override onDestroy(): void {
    this.completion?.();
  }

  /** Like `showAnimationParam`, but without a sound. */
  setAnimationParam(itemId: string, start: Point, target: Point, onArrive?: () => void): Promise<void> {
    return this.showAnimationParam({ itemId, start, target }, onArrive, false);
  }

  /**
   * Starts the animation and resolves when the view is destroyed. `onArrive` is called when the icon reaches its
   * target.
   */
  showAnimationParam(flight: ItemFlight, onArrive?: () => void, withSound = true): Promise<void> {
    // Not awaited: the flight starts at once and the picture appears when it is loaded. `showItem`
    // catches its own errors.
    if (this.type === GetAnimationType.MID_AUTUMN_ANIMATION && flight.itemId) void this.showItem(flight.itemId);
    if (withSound) {
      const sound =
        this.type === GetAnimationType.HALLOWEEN_ANIMATION ? AudioPath.MINI_HAMMER_COME : AudioPath.SET_COMPLETED;
      playSound(sound);
    }
    return new Promise((resolve) => {
      // One view serves one flight. A second call would replace this resolver, and the first
      // promise would stay pending.
      this.completion = resolve;
      this.fly(flight, onArrive);
    });
  }

  private fly({ start, target }: ItemFlight, onArrive?: () => void): void {
    const node = this.boundNode;
    // The node's position is relative to its parent, so both points are converted. Without a
    // parent they are used as they are.
    const from = node.parent?.toLocal(start) ?? start;
    const to = node.parent?.toLocal(target) ?? target;
    node.scale = 0;
    node.position = from;
    const light = node.child('light');
    // `by` is relative: each repetition turns the light another 180 degrees from where it is, so
    // it does not jump back.
    if (light) tween(light).by(5, { angle: -180 }).repeatForever().start();
    const opacity = node.getComponent(Opacity);
    if (opacity) {
      opacity.opacity = 0;
      tween(opacity).to(0.5, { opacity: 255 }).start();
    }
    // The icon arrives after 0.5 + 0.5 + 1 = 2 seconds.
    this.flight = tween(node)
      .to(0.5, { x: from.x, y: from.y + 80, scaleX: 1, scaleY: 1 })
      .delay(0.5)
      .to(1, { x: to.x, y: to.y }, { easing: 'quartIn' })
      .call(() => {
        // Runs before `onArrive`, so `flight` is already cleared if the callback triggers the
        // tutorial step, and the shrinking does not start twice.
        this.shrinkAndDestroy();
        onArrive?.();
      })
      .start();
  }

  private shrinkAndDestroy(): void {
    this.flight = undefined;
    const node = this.node;
    const light = node?.child('light');
    const icon = node?.child('icon');
    if (light) tween(light).to(0.1, { scaleX: 0, scaleY: 0 }).start();
    const destroy = () => {
      // The view may have been destroyed by something else during the 0.1 seconds of shrinking.
      if (this.isValid()) this.destroy();
    };
    if (icon) tween(icon).to(0.1, { scaleX: 0, scaleY: 0 }).call(destroy).start();
    else destroy();
  }

  private async showItem(itemId: string): Promise<void> {
    try {
      const frame = await loadItemPicture.ask(itemId);
      const sprite = this.node?.child('sprite')?.getComponent(Sprite);
      // The view may be gone when the picture arrives. Without a picture, the sprite stays as it
      // is.
      if (frame && this.isValid() && sprite) sprite.spriteFrame = frame;
    } catch (error) {
      Logger.error(`The picture of item ${itemId} could not be loaded.`, error);
    }
  }
}
