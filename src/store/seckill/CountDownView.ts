/*
 * Compares a stored start time with the game clock on each tick instead of counting down a number,
 * so a late tick can't make the display drift.
 */
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';

/** Counts the seconds until the flash sale starts, then opens its window. */
@registerClass('CountDownView')
export class CountDownView extends BaseView<'remote/seckill/count_down_view'> {
  private endsAt = 0;

  override onInit(): void {
    this.loopCall(1, 1, () => this.tick());
  }

  override onOpen(): void {
    this.endsAt = Entry.getController('SeckillViewController')?.getTriggerTime() ?? 0;
    this.tick();
  }

  private tick(): void {
    // The loop started in `onInit` isn't tied to an opening. Without this check, a tick while the
    // window closes could open the sale window again.
    if (!this.isActive() || this.isClosing) return;
    const left = Math.round(this.endsAt - TickManager.timestamp);
    this.setText('count_time_label', Math.max(0, left));
    if (left > 0) return;
    Entry.getController('SeckillViewController')?.showView();
    this.viewController?.hideView();
  }
}
