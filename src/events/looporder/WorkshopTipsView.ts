import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';

export interface Tip {
  /** Orders done in this run. */
  readonly count: number;
  /** Points of the last one. */
  readonly value: number;
}

/** Pops up over the board, is read, and rises away; another order in the meantime begins it anew. */
@registerClass('WorkshopTipsView')
export class WorkshopTipsView extends BaseView<'remote/-activity/-workShop/tips/workshop_tips_view'> {
  viewPrefabDirectory(): string {
    return 'remote/-activity/-workShop/tips';
  }

  override onOpen({ count, value }: Tip): void {
    this.setText('order_count', count);
    this.setText('reward_count', `+${value}`);
    const tips = this.getNodeWithName('tips');
    if (!tips) return;
    engine.tweens.stopAllByTarget(tips);
    Object.assign(tips, { x: 0, y: 100, scale: 0.4 });
    tween(tips)
      .to(0.05, { scale: 1.1 })
      .to(0.05, { scale: 0.95 })
      .to(0.05, { scale: 1 })
      .delay(1)
      .to(0.5, { y: 200 }, { easing: 'sineOut' })
      .call(() => this.viewController?.hideView())
      .start();
  }
}
