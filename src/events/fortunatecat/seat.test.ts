/*
 * Opens an order bar with one order while the cat is working, and compares the world bounds of
 * three nodes with those of the reward background.
 */
import { expect, it, vi } from 'vitest';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { EventName } from '#framework/constants/GameEnum';
import { dispatch } from '#framework/hooks/EventManager';
import { OrderBarStage } from '#hosts/headless/OrderBarStage';
import { isCatWorking } from '#tasks/cells/fortunateCat';
import { TaskBottom } from '#tasks/cells/TaskBottom';
import { TaskRewardType } from '#tasks/TaskInterface';
import './FortunateCatTaskIcon';
import './FortunateCatTaskSpine';
import './FortunateCatTaskText';

it('does not cover the rewards of an order with the cat and its clock', async () => {
  const line = { type: TaskRewardType.RewardStar, count: 8, goodId: '' } as const;
  // Replaces the getter, so the order shows four reward lines whatever its own data says.
  vi.spyOn(TaskBottom.prototype, 'shownRewards', 'get').mockReturnValue([line, line, line, line]);
  // Attached before the stage opens, and detached after the wait so that the answer does not stay
  // for later code.
  isCatWorking.attach('FortunateCatController', () => true);
  const { stage } = await OrderBarStage.open([{ id: '1', taskgroup: 8, rewardMagicnum: 8 }], []);
  dispatch(EventName.UP_FORTUNATE_CAT);
  await stage.seconds(2);
  isCatWorking.detach('FortunateCatController');
  const payment = engine.root.find('task_reward_bg');
  const parts = ['cat_btn', 'targetItem', 'time'].map((name) => engine.root.find(name));
  const overlaps = (one?: Node, other?: Node) => {
    // Without this error, a cat that was never shown would pass as not overlapping.
    if (!one || !other) throw new Error('The order has no cat.');
    const [a, b] = [one.worldBounds, other.worldBounds];
    // Touching edges do not count: if `a` ends at x = 10 and `b` starts there, 10 < 10 is false.
    return a.x < b.right && b.x < a.right && a.y < b.top && b.y < a.top;
  };
  expect(parts.map((part) => overlaps(part, payment))).toEqual([false, false, false]);
});
