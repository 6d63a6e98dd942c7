import { ProgressBar } from '#engine/components/ProgressBar';
import { TwoTrackPassView } from '#pass/screen/TwoTrackPassView';
import { seasonPassProgress } from './seasonPoints';

/** Page of the season's pass, with the player's points above the list. */
export abstract class SeasonPassView extends TwoTrackPassView {
  override refresh(): void {
    super.refresh();
    const { text, share } = seasonPassProgress(this.rules);
    const bar = this.getComponentWithName('progress', ProgressBar);
    if (bar) bar.progress = share;
    this.setText('exp_label', text);
  }
}
