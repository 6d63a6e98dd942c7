import { riseAndGo } from '#activity/kit/widgets/riseAndGo';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import type { TaskRewardType } from '#tasks/TaskInterface';
import { earnedIcon } from './earnedIcon';

export interface OrderTip {
  /** Number of completed orders in this round. */
  readonly count: number;
  /** Points of the last order, and their type. */
  readonly value: number;
  readonly points: TaskRewardType | undefined;
}

/** Message about a completed order of a timed round. */
@registerClass('WorkshopTipsView')
export class WorkshopTipsView extends BaseView<'remote/-activity/-workShop/tips/workshop_tips_view'> {
  override onOpen({ count, value, points }: OrderTip): void {
    this.setText('order_count', count);
    this.setText('reward_count', `+${value}`);
    this.getComponentWithName('cog', Sprite)?.setFrameByName(earnedIcon(points));
    const tips = this.getNodeWithName('tips');
    if (tips) riseAndGo(tips, () => this.viewController?.hideView());
  }
}
