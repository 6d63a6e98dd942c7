/*
 * Shows the button of an order and passes the order to `onClick` when tapped. The `active` flag of
 * the bound node tells whether the button is shown. Appearing runs into an endless pulse, and
 * `stopAnim` ends either one.
 */
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { ChildView } from '#framework/views/ChildView';
import type { BaseTask } from '../orders/BaseTask';

/** The button that hands in an order. */
export class TaskCompleteBtn extends ChildView {
  /**
   * Read at the moment of the tap, so it can be replaced without adding a new listener.
   */
  task: BaseTask | undefined;
  onClick: ((task: BaseTask) => void) | undefined;

  override onInit(): void {
    this.addClickEventListener(this.button, () => {
      if (this.task) this.onClick?.(this.task);
    });
    this.boundNode.active = false;
  }

  get button(): Node | undefined {
    return this.boundNode.child('task_complete');
  }

  updateVisible(show: boolean): void {
    const { boundNode: node } = this;
    // Repeated calls with the same value must not restart the appearance or interrupt the pulse.
    if (show === node.active) return;
    this.stopAnim();
    node.active = show;
    if (show) this.playAppearance();
  }

  stopAnim(): void {
    engine.tweens.stopAllByTarget(this.boundNode);
    // A stopped tween leaves the scale wherever it was, for example at 0.7 right after the start.
    this.boundNode.scale = 1;
  }

  private playAppearance(): void {
    const { boundNode: node } = this;
    node.scale = 0.7;
    tween(node)
      .to(0.3, { scale: 1.08 }, { easing: 'circIn' })
      .to(0.2, { scale: 1 }, { easing: 'quadOut' })
      .delay(0.2)
      .call(() => this.pulse())
      .start();
  }

  private pulse(): void {
    const { boundNode: node } = this;
    tween(node)
      .to(0.6, { scale: 1.04 }, { easing: 'sineInOut' })
      .to(0.6, { scale: 1 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }
}
