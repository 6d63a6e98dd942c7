import { Opacity } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { ChildView } from '#framework/views/ChildView';
import type { BaseTask } from '../orders/BaseTask';

/** Hands the order in. It lands on the card like a stamp, then breathes. */
export class TaskCompleteBtn extends ChildView {
  task: BaseTask | undefined;
  onClick: ((task: BaseTask) => void) | undefined;

  override onInit(): void {
    this.addClickEventListener(this.boundNode.child('task_complete'), () => {
      if (this.task) this.onClick?.(this.task);
    });
    this.boundNode.active = false;
  }

  updateVisible(show: boolean): void {
    const { boundNode: node } = this;
    if (show === node.active) return;
    this.stopAnim();
    node.active = show;
    if (show) this.land();
  }

  stopAnim(): void {
    const { boundNode: node } = this;
    engine.tweens.stopAllByTarget(node);
    const opacity = node.getComponent(Opacity);
    if (opacity) {
      engine.tweens.stopAllByTarget(opacity);
      opacity.opacity = 255;
    }
    node.scale = 1;
  }

  private land(): void {
    const { boundNode: node } = this;
    const opacity = node.getComponent(Opacity);
    if (opacity) {
      opacity.opacity = 170;
      tween(opacity).to(0.5, { opacity: 255 }, { easing: 'circIn' }).start();
    }
    node.scale = 2.3;
    tween(node)
      .to(0.5, { scale: 1 }, { easing: 'circIn' })
      .delay(0.2)
      .call(() => this.breathe())
      .start();
  }

  private breathe(): void {
    const { boundNode: node } = this;
    tween(node)
      .to(0.6, { scale: 1.04 }, { easing: 'sineInOut' })
      .to(0.6, { scale: 1 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }
}
