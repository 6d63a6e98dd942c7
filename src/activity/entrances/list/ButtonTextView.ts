/*
 * Shows the remaining time of an entrance or a mark such as `activity_over`. `show` starts a timer
 * that calls `tick` each second, and `hide` cancels it. `tick` picks the state, and `showState`
 * changes the nodes only if that state differs from the last one.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseButtonView } from './BaseButtonView';
import { type TimePair, timePairs } from './timePairs';

const MARKS = ['open_soon', 'activity_over'] as const;

/** Countdown of an entrance, updated each second while the entrance is visible. */
@registerClass('ButtonTextView')
export class ButtonTextView extends BaseButtonView {
  /**
   * Handle of the running timer, or 0 while the part is hidden.
   */
  private timer = 0;
  private shownState = '';

  override onInit(): void {
    // `showState` can't do this at first: an empty state equals the initial `shownState`, so it
    // returns early.
    for (const mark of MARKS) this.setNodeActive(mark, false);
    this.setNodeActive('time_container', false);
  }

  override show(): void {
    super.show();
    if (!this.timer) this.timer = this.loopCall(0, 1, this.tick);
  }

  override hide(): void {
    super.hide();
    this.timerManager?.cancel(this.timer);
    this.timer = 0;
  }

  override updateView(): void {
    // Data set before the first `show` is skipped here and read by the timer later.
    if (this.timer) this.tick();
  }

  private tick(): void {
    const { data } = this;
    if (!data?.canShowCountDown()) this.showState();
    else if (data.showOverLabel()) this.showState('activity_over');
    else {
      // For events, `left` is one second less than the remaining time.
      const left = data.getCountDownInterval() - (data.hasActivityData() ? 1 : 0);
      // An interval of 1 with activity data gives 0: this branch still shows a time, while the
      // next leaves the previous text in place.
      if (data.showOpenSoonLabel()) this.showState('open_soon', timePairs(Math.max(0, left), true));
      else if (left > 0) this.showState(undefined, timePairs(left));
    }
  }

  private showState(mark?: (typeof MARKS)[number], time: readonly TimePair[] = []): void {
    const neededState = [mark, ...time.map(({ number, unit }) => number + unit)].join(' ');
    if (neededState === this.shownState) return;
    this.shownState = neededState;
    for (const name of MARKS) this.setPicture(name, name === mark ? name : '');
    this.setNodeActive('time_container', time.length > 0);
    for (const number of [1, 2]) {
      const pair = time[number - 1];
      this.setText(`time_${number}`, pair?.number ?? '');
      this.setPicture(`unit_${number}`, pair?.unit ?? '');
    }
  }
}
