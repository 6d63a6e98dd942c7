import { riseAndGo } from '#activity/kit/riseAndGo';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';

export interface Tip {
  /** Orders done in this run. */
  readonly count: number;
  /** Points of the last one. */
  readonly value: number;
}

/** Tells over the board what the last order has brought. */
@registerClass('WorkshopTipsView')
export class WorkshopTipsView extends BaseView<'remote/-activity/-workShop/tips/workshop_tips_view'> {
  viewPrefabDirectory(): string {
    return 'remote/-activity/-workShop/tips';
  }

  override onOpen({ count, value }: Tip): void {
    this.setText('order_count', count);
    this.setText('reward_count', `+${value}`);
    const tips = this.getNodeWithName('tips');
    if (tips) riseAndGo(tips, () => this.viewController?.hideView());
  }
}
