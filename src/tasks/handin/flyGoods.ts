/*
 * Sends copies of a cell's item rewards to one shared target, all at once, and resolves when the
 * last copy has arrived. Each flight draws its copy as a child of `strip`, in local coordinates,
 * and removes it at the end.
 */
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import type { TaskBottom } from '../cells/TaskBottom';
import { TaskRewardType } from '../TaskInterface';

const TIME = 0.4;
const RISE = 50;
const SIDE = 60;

/** Copies of the cell's won things fly over the bar to a point of the world. */
export async function flyGoods(cell: TaskBottom, strip: Node, target: Point): Promise<void> {
  const pictures = cell.taskRewardIcons
    .filter((line) => line.isActive() && line.rewardData?.type === TaskRewardType.RewardGood)
    .flatMap((line) => line.icon ?? []);
  await Promise.all(pictures.map((picture) => fly(picture, strip, target)));
}

async function fly(picture: Node, strip: Node, target: Point): Promise<void> {
  const copy = new Node('won_item');
  copy.size = { width: SIDE, height: SIDE };
  copy.addComponent(Sprite).spriteFrame = picture.getComponent(Sprite)?.spriteFrame;
  strip.addChild(copy);
  const start = strip.toLocal(picture.worldPosition);
  const control = { x: start.x + RISE, y: start.y + RISE };
  await TweenUtils.bezierTo(copy, TIME, start, control, strip.toLocal(target)).start().finished();
  // The copy is removed only after the tween has finished; without this, it would stay on the
  // strip after every order.
  copy.destroy();
}
