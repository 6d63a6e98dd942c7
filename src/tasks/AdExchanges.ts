import { packNumber } from '#config/packNumber';
import { AdRefresh } from './AdRefresh';
import { EventFlags } from './EventFlags';
import { TaskEvent } from './TaskInterface';

/**
 * The player can watch a video to exchange an order for another one. This class counts the exchanges, and tells if the
 * pause after the last exchange is over.
 */
export abstract class AdExchanges extends EventFlags {
  private readonly rosePass = new AdRefresh('rose_pass_task_refresh_count', TaskEvent.RosePassAdRefresh);
  private readonly mainCard = new AdRefresh('main_card_task_refresh_count', TaskEvent.MainCardTaskAdRefresh, () =>
    packNumber('mainCardVideoPause'),
  );

  getRosePassTaskRefreshCount(): number {
    return this.rosePass.count;
  }

  setRosePassTaskRefreshCount(count: number): void {
    this.rosePass.count = count;
  }

  startRosePassAdRefresh(): void {
    this.rosePass.start();
  }

  canShowRosePassAd(): boolean {
    return this.rosePass.canShow;
  }

  getMainCardTaskRefreshCount(): number {
    return this.mainCard.count;
  }

  setMainCardTaskRefreshCount(count: number): void {
    this.mainCard.count = count;
  }

  startMainCardAdRefresh(): void {
    this.mainCard.start();
  }

  canShowMainCardAd(): boolean {
    return this.mainCard.canShow;
  }
}
