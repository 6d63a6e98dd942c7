/*
 * Flies copies of an order cell's item pictures to their targets, while the pictures in the cell
 * stay where they are. Active lines with an item reward and an icon each ask `targetOf` for a
 * target of their own, and all flights run at the same time. The copies are children of `strip`,
 * so both ends of a flight are converted from world coordinates to its local ones.
 */
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import type { TaskBottom } from '../cells/TaskBottom';
import { TaskRewardType } from '../TaskInterface';

const DURATION_SECONDS = 0.4;
const CURVE_OFFSET = 50;
const PICTURE_SIZE = 60;

/**
 * Animates a copy of each item reward from the cell to its target. `targetOf` returns the target in world coordinates.
 */
export async function animateRewards(
  cell: TaskBottom,
  strip: Node,
  targetOf: (itemId: string) => Point,
): Promise<void> {
  const animations = cell.taskRewardIcons.flatMap((line) => {
    const { type, goodId = '' } = line.rewardData ?? {};
    if (!line.isActive() || type !== TaskRewardType.RewardGood || !line.icon) return [];
    return [animateCopy(line.icon, strip, targetOf(goodId))];
  });
  await Promise.all(animations);
}

async function animateCopy(picture: Node, strip: Node, target: Point): Promise<void> {
  const copy = new Node('won_item');
  copy.size = { width: PICTURE_SIZE, height: PICTURE_SIZE };
  copy.addComponent(Sprite).spriteFrame = picture.getComponent(Sprite)?.spriteFrame;
  strip.addChild(copy);
  const start = strip.toLocal(picture.worldPosition);
  // The offset is measured from the start, not from the target: a start of (100, 20) gives the
  // control point (150, 70).
  const control = { x: start.x + CURVE_OFFSET, y: start.y + CURVE_OFFSET };
  await TweenUtils.bezierTo(copy, DURATION_SECONDS, start, control, strip.toLocal(target)).start().finished();
  copy.destroy();
}
