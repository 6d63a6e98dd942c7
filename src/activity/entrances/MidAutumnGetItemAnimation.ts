import { loadItemSprite } from '#board/items/itemPictures';
import { startGuide } from '#common/guides';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { ChildView } from '#framework/views/ChildView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';

export enum AnimationType {
  /** Shows the picture of the item `itemId`, unless this ID is empty. */
  MID_AUTUMN_ANIMATION = 1,
  /** Can start a tutorial of the Halloween event after the item has moved. */
  HALLOWEEN_ANIMATION = 2,
  NEWYEAR_ANIMATION = 3,
}

export interface GetItemFlight {
  /** ID of the item whose picture `MID_AUTUMN_ANIMATION` shows. With "", the prefab's own picture stays. */
  readonly itemId: string;
  /** Start and target in world coordinates. */
  readonly start: Point;
  readonly target: Point;
  readonly showAudio: boolean;
}

const RISE_HEIGHT = 80;
const ROTATION_SECONDS = 5;
const SHRINK_SECONDS = 0.1;
/** ID of the tutorial step that stops the movement. The current table "guides" does not have this step. */
const ENDING_STEP = '210096';
/** Of this many Halloween and New Year animations, only one can play the sound of a hammer. */
const HAMMER_INTERVAL = 5;

/**
 * Moves what the player has won for an event, such as a pickaxe, to its target. Then it disappears, and its node is
 * destroyed.
 */
@registerClass('MidAutumnGetItemAnimation')
export class MidAutumnGetItemAnimation extends ChildView {
  /** Counts the animations that can play the sound of a hammer. */
  private static hammerCandidates = 0;
  type = AnimationType.MID_AUTUMN_ANIMATION;
  private flight: Tween<Node> | undefined;

  override onInit(): void {
    this.addEventListener(EventName.GUIDE_STEP, ({ step }) => {
      if (step === ENDING_STEP) this.flight?.stop();
    });
  }

  setAnimationParam(itemId: string, start: Point, target: Point, onArrive?: () => void): Promise<void> {
    return this.showAnimationParam({ itemId, start, target, showAudio: true }, onArrive);
  }

  /**
   * Moves the item to its target. Resolves when it has disappeared. `onArrive` is called once, even if the animation is
   * interrupted.
   */
  async showAnimationParam({ itemId, start, target, showAudio }: GetItemFlight, onArrive?: () => void): Promise<void> {
    if (itemId && this.type === AnimationType.MID_AUTUMN_ANIMATION) this.showItem(itemId);
    this.playStartSound(showAudio);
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
    const toLocal = (world: Point) => boundNode.parent?.toLocal(world) ?? world;
    const from = toLocal(start);
    boundNode.scale = 0;
    boundNode.position = from;
    const light = this.getNodeWithName('light');
    if (light) tween(light).by(ROTATION_SECONDS, { angle: -180 }).repeatForever().start();
    const opacity = boundNode.getComponent(Opacity);
    if (opacity) {
      opacity.opacity = 0;
      tween(opacity).to(0.5, { opacity: 255 }).start();
    }
    return tween(boundNode)
      .to(0.5, { y: from.y + RISE_HEIGHT, scale: 1 })
      .delay(0.5)
      .to(1, toLocal(target), { easing: 'quartIn' })
      .start();
  }

  private async shrink(): Promise<void> {
    const light = this.getNodeWithName('light');
    if (light) {
      engine.tweens.stopAllByTarget(light);
      tween(light).to(SHRINK_SECONDS, { scale: 0 }).start();
    }
    const icon = this.getNodeWithName('icon');
    if (icon) await tween(icon).to(SHRINK_SECONDS, { scale: 0 }).start().finished();
  }

  private showItem(itemId: string): void {
    const sprite = this.getComponentWithName('sprite', Sprite);
    if (sprite) void showPictureWhenLoaded(sprite, () => loadItemSprite(itemId));
  }

  private playStartSound(isHeard: boolean): void {
    const hasHammer =
      this.type !== AnimationType.MID_AUTUMN_ANIMATION &&
      MidAutumnGetItemAnimation.hammerCandidates++ % HAMMER_INTERVAL === 0;
    if (isHeard) playSound(hasHammer ? AudioPath.MINI_HAMMER_COME : AudioPath.SET_COMPLETED);
  }
}
