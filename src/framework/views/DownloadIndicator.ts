import { ViewLayer } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import { TimerManager } from '../time/TimerManager';
import { LoadingManager } from './LoadingManager';
import { TipsManager } from './TipsManager';

interface Indicator {
  spinnerTimer: number;
  spinner: number | undefined;
  giveUpTimer: number;
}

const SPINNER_DELAY_SECONDS = 5;
const GIVE_UP_DELAY_SECONDS = 10;

/** Shows a spinner during slow downloads. After ten seconds, it tells the player that the connection is slow. */
export class DownloadIndicator {
  /** False while automatic windows open at the start of the game. Then nothing is shown. */
  isEnabled = true;
  private readonly indicators = new Map<string, Indicator>();

  /** True during downloads that can show a spinner. Each download counts for ten seconds at most. */
  get isActive(): boolean {
    return this.indicators.size > 0;
  }

  /** Waits for a download. `onTimeout` is called after ten seconds. */
  async waitFor<T>(what: string, download: Promise<T>, onTimeout?: () => void): Promise<T> {
    if (this.isEnabled) this.start(what, onTimeout);
    try {
      return await download;
    } finally {
      this.stop(what);
    }
  }

  private start(what: string, onTimeout?: () => void): void {
    const timers = Entry.getManager(TimerManager);
    if (!timers) return;
    const indicator: Indicator = { spinner: undefined, spinnerTimer: 0, giveUpTimer: 0 };
    indicator.spinnerTimer = timers.delayCall(SPINNER_DELAY_SECONDS, () => {
      indicator.spinner = LoadingManager.instance?.showLoading(ViewLayer.Top);
    });
    indicator.giveUpTimer = timers.delayCall(GIVE_UP_DELAY_SECONDS, () => {
      this.stop(what);
      TipsManager.instance?.show('UI_wlyc');
      onTimeout?.();
    });
    this.indicators.set(what, indicator);
  }

  private stop(what: string): void {
    const indicator = this.indicators.get(what);
    if (!indicator) return;
    this.indicators.delete(what);
    const timers = Entry.getManager(TimerManager);
    timers?.cancel(indicator.spinnerTimer);
    timers?.cancel(indicator.giveUpTimer);
    LoadingManager.instance?.hideLoading(indicator.spinner);
  }
}
