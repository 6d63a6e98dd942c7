import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import type { TaskBottom } from '../cells/TaskBottom';
import { TaskRewardType } from '../TaskInterface';

const TIME = 0.4;
const RISE = 50;
const SIDE = 60;

/** Copies of the cell's won things fly over the bar, each to its point of the world. */
export async function animateRewards(
  cell: TaskBottom,
  strip: Node,
  targetOf: (itemId: string) => Point,
): Promise<void> {
  const flights = cell.taskRewardIcons.flatMap((line) => {
    const { type, goodId = '' } = line.rewardData ?? {};
    if (!line.isActive() || type !== TaskRewardType.RewardGood || !line.icon) return [];
    return [fly(line.icon, strip, targetOf(goodId))];
  });
  await Promise.all(flights);
}

async function fly(picture: Node, strip: Node, target: Point): Promise<void> {
  const copy = new Node('won_item');
  copy.size = { width: SIDE, height: SIDE };
  copy.addComponent(Sprite).spriteFrame = picture.getComponent(Sprite)?.spriteFrame;
  strip.addChild(copy);
  const start = strip.toLocal(picture.worldPosition);
  const control = { x: start.x + RISE, y: start.y + RISE };
  await TweenUtils.bezierTo(copy, TIME, start, control, strip.toLocal(target)).start().finished();
  copy.destroy();
}
