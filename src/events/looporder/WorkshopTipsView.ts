import { riseAndGo } from '#activity/kit/riseAndGo';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import type { TaskRewardType } from '#tasks/TaskInterface';
import { earnedIcon } from './earnedIcon';

export interface Tip {
  /** Orders done in this run. */
  readonly count: number;
  /** Points of the last one, and whose they are. */
  readonly value: number;
  readonly points: TaskRewardType | undefined;
}

/** Tells over the board what the last order has brought. */
@registerClass('WorkshopTipsView')
export class WorkshopTipsView extends BaseView<'remote/-activity/-workShop/tips/workshop_tips_view'> {
  viewPrefabDirectory(): string {
    return 'remote/-activity/-workShop/tips';
  }

  override onOpen({ count, value, points }: Tip): void {
    this.setText('order_count', count);
    this.setText('reward_count', `+${value}`);
    this.getComponentWithName('cog', Sprite)?.setFrameByName(earnedIcon(points));
    const tips = this.getNodeWithName('tips');
    if (tips) riseAndGo(tips, () => this.viewController?.hideView());
  }
}
