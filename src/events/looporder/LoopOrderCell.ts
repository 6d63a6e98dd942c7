import { packNumber } from '#config/packNumber';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { TickManager } from '#framework/TickManager';
import { TaskBottom } from '#tasks/cells/TaskBottom';
import type { BaseTask } from '#tasks/orders/BaseTask';
import type { LoopRun } from './LoopRun';
import type { Tip } from './WorkshopTipsView';
import type {} from './WorkshopTipsViewController';

/** When the sound warns: seconds before the end. */
const LAST_CALL = 10;

/** The cell of a timed run's orders: one after another on the same card, which also tells time and count. */
export abstract class LoopOrderCell extends TaskBottom {
  protected abstract readonly run: LoopRun | undefined;
  private lastLeft = 0;

  override onInit(): void {
    super.onInit();
    this.loopCall(1, 1, () => this.followClock());
  }

  override get keepsPlace(): boolean {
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
    const tip: Tip = { count: run?.orders ?? 0, value, points: run?.points };
    // The run may be counted already.
    if (tip.count) Entry.getController('WorkshopTipsViewController')?.showView(tip);
    this.updateView();
  }

  private followClock(): void {
    if (!this.isActive()) return;
    const left = this.run?.timeLeft ?? 0;
    if (left <= LAST_CALL && this.lastLeft > LAST_CALL) playSound(AudioPath.WORKSHOP_TIMEOUT);
    this.lastLeft = left;
    this.showTime();
  }

  private showTime(): void {
    const left = this.run?.timeLeft ?? 0;
    this.setText('countdown', TickManager.formatTimeWithoutUnit(left));
    // The button for a ready order takes the place of the time.
    this.setNodeActive('clock_chip', !this.isReady || this.isAnimating);
    this.setNodeActive('countdown_spine', left > 0 && left <= packNumber('workshopLastSeconds'));
  }
}
