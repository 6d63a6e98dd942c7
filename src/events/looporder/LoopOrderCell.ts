import { packNumber } from '#config/packNumber';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { TickManager } from '#framework/time/TickManager';
import { TaskBottom } from '#tasks/cells/TaskBottom';
import type { BaseTask } from '#tasks/orders/BaseTask';
import type { LoopRun } from './LoopRun';
import type { OrderTip } from './WorkshopTipsView';
import type {} from './WorkshopTipsViewController';

/** A warning sound is played this many seconds before the end of a round. */
const WARNING_SECONDS = 10;

/**
 * Base class for the cell that shows all orders of a timed round, one after the other. It also shows the remaining time
 * and the number of completed orders.
 */
export abstract class LoopOrderCell extends TaskBottom {
  protected abstract readonly run: LoopRun | undefined;
  private previousSeconds = 0;

  override onInit(): void {
    super.onInit();
    this.loopCall(1, 1, () => this.checkTime());
  }

  override get staysForNextOrder(): boolean {
    return true;
  }

  override updateView(): void {
    super.updateView();
    this.setText('count', this.run?.orders ?? 0);
    this.showTime();
  }

  override onTaskComplete(done: BaseTask): void {
    const { run } = this;
    const value = done.rewardItems.find(({ type }) => type === run?.points)?.count ?? 0;
    const tip: OrderTip = { count: run?.orders ?? 0, value, points: run?.points };
    // After the end of a round, the number of completed orders can be 0. Then no message is shown.
    if (tip.count) Entry.getController('WorkshopTipsViewController')?.showView(tip);
    this.updateView();
  }

  private checkTime(): void {
    if (!this.isActive()) return;
    const left = this.run?.timeLeft ?? 0;
    if (left <= WARNING_SECONDS && this.previousSeconds > WARNING_SECONDS) playSound(AudioPath.WORKSHOP_TIMEOUT);
    this.previousSeconds = left;
    this.showTime();
  }

  private showTime(): void {
    const left = this.run?.timeLeft ?? 0;
    this.setText('countdown', TickManager.formatTimeWithoutUnit(left));
    // Hides the remaining time if the order can be handed in, because the button for this has the same position.
    this.setNodeActive('clock_chip', !this.isReady || this.isAnimating);
    this.setNodeActive('countdown_spine', left > 0 && left <= packNumber('workshopLastSeconds'));
  }
}
