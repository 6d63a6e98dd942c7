import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { ChildView } from '#framework/views/ChildView';

/** The time that an order of the season has left. */
@registerClass('MatchCardTaskCountdown')
export class MatchCardTaskCountdown extends ChildView<'remote/-card/task/prefab/match_card_task_countdown'> {
  private left = 0;
  private timer = 0;

  /** `each` runs with every second. */
  startCountdown(seconds: number, each: () => void = () => {}): void {
    this.stopCountdown();
    this.left = seconds;
    const step = () => {
      this.left -= 1;
      this.setText('countdown', TickManager.formatTimeWithoutUnit(Math.max(0, this.left)));
      each();
      if (this.left <= 0) this.timerManager?.cancel(this.timer);
    };
    this.timer = this.loopCall(1, 1, step);
    step();
  }

  stopCountdown(): void {
    this.timerManager?.cancel(this.timer);
    this.setText('countdown', '00:00');
  }
}
