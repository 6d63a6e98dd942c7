import type { Prefab } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import type {} from '#shell/status/StatusBarViewController';

const [MOVE_SECONDS, TURN_SECONDS] = [0.55, 0.2];
const ARC = 50;

/**
 * Animates an earned star, which moves to the cell of the dream path in the order bar. `from` and `to` are world
 * positions.
 */
export async function flyStar(template: Prefab, from: Point, to: Point): Promise<void> {
  const star = instantiate(template);
  Entry.getController('StatusBarViewController')?.showAnimationNode(star);
  const { parent } = star;
  const spine = star.child('star')?.getComponent(Skeleton);
  if (!parent || !spine) {
    star.destroy();
    return;
  }
  const [start, end] = [parent.toLocal(from), parent.toLocal(to)];
  star.position = start;
  // Turns the star in the direction of its movement. Without a rotation, it looks as if it moved to the right.
  star.angle = (Math.atan2(end.y - start.y, end.x - start.x) * 180) / Math.PI;
  spine.onEvent = (event) => {
    const middle = { x: (start.x + end.x) / 2, y: (start.y + end.y) / 2 + ARC };
    if (event === 'kaishi') TweenUtils.bezierTo(star, MOVE_SECONDS, start, middle, end).start();
    if (event === 'jieshu') tween(star).to(TURN_SECONDS, { angle: 0 }).start();
  };
  await spine.play('xingxing');
  if (star.isValid) star.destroy();
}
