import { registerClass } from '#framework/classes/registry';
import { TickManager } from '#framework/time/TickManager';
import { ChildView } from '#framework/views/ChildView';
import { RemainingTime } from '#framework/widgets/RemainingTime';

/** Shows the remaining time of an order as text. */
@registerClass('MatchCardTaskCountdown')
export class MatchCardTaskCountdown extends ChildView<'remote/-card/task/prefab/match_card_task_countdown'> {
  private timer = 0;

  /** Starts the countdown. Calls `onSecond` at the start and then once a second. */
  startCountdown(seconds: number, onSecond: () => void = () => {}): void {
    this.stopCountdown();
    const left = new RemainingTime(seconds);
    const step = () => {
      this.setText('countdown', TickManager.formatTimeWithoutUnit(left.updateSeconds()));
      onSecond();
      if (left.seconds <= 0) this.timerManager?.cancel(this.timer);
    };
    this.timer = this.loopCall(1, 1, step);
    step();
  }

  stopCountdown(): void {
    this.timerManager?.cancel(this.timer);
    this.setText('countdown', '00:00');
  }
}
