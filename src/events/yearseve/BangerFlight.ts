import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import type { BaseView } from '#framework/views/BaseView';

/** Seconds to come out of the hand, and to reach the whip. */
const [APPEAR_SECONDS, MOVE_SECONDS] = [0.2, 0.3];
/** How far the way bends aside. */
const BEND_DISTANCE = 30;

/** Carries one banger after another from the player's hand to its place on the whip. */
export class BangerFlight {
  private animation: Tween<Node> | undefined;

  constructor(private readonly page: BaseView) {}

  /** True when it has arrived: it may be hurried, or the page closes. */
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

  /** What is in the air goes back into the hand. */
  stop(): void {
    this.animation?.stop();
  }
}
