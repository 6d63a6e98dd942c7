import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';

/** Seconds for the firecracker to appear, and to move to the chain, at normal speed. */
const [APPEAR_SECONDS, MOVE_SECONDS] = [0.2, 0.3];
/**
 * The firecracker moves along a Bézier curve. This is the horizontal distance of the curve's control point from the
 * middle between start and end.
 */
const BEND_DISTANCE = 30;

/** Animates a firecracker from the player's stock to its place on the chain. */
export class BangerFlight {
  private animation: Tween<Node> | undefined;

  constructor(private readonly page: BaseView) {}

  /** `slot` is the place on the chain, from 1. Returns false if the firecracker has not arrived there. */
  async animateTo(slot: number, speed = 1): Promise<boolean> {
    const node = this.page.getNodeWithName('banger_born_point');
    const from = this.page.getNodeWithName('banger');
    const to = this.page.getNodeWithName(`banger_${slot}`);
    const layer = node?.parent;
    if (!node || !layer || !from || !to) return false;
    node.getComponent(Sprite)?.setFrameByName(String(slot));
    const [start, end] = [layer.toLocal(from.worldPosition), layer.toLocal(to.worldPosition)];
    const middle = { x: (start.x + end.x) / 2 + BEND_DISTANCE * Math.sign(start.x - end.x), y: (start.y + end.y) / 2 };
    const way = (t: number, axis: 'x' | 'y') =>
      (1 - t) ** 2 * start[axis] + 2 * t * (1 - t) * middle[axis] + t ** 2 * end[axis];
    node.position = start;
    node.scale = 0;
    node.active = true;
    this.animation = tween(node)
      .to(APPEAR_SECONDS / speed, { scale: 1.1 }, { easing: 'backOut' })
      .progress(MOVE_SECONDS / speed, (t, flying) => {
        flying.position = { x: way(t, 'x'), y: way(t, 'y') };
      });
    const ending = await this.animation.finished();
    this.animation = undefined;
    if (!node.isValid) return false;
    node.active = false;
    if (ending === 'finished') playSound(AudioPath.PLACEBANGER);
    return ending === 'finished';
  }

  /** Stops the animation. The firecracker stays in the player's stock. */
  stop(): void {
    this.animation?.stop();
  }
}
