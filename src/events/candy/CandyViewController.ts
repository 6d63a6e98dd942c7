import { EventPageController } from '#activity/kit/EventPageController';
import type { Rect } from '#engine/math';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/TickManager';
import { hideAndWait } from '#framework/views/hideAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import type { CandyController } from './CandyController';
import type { CandyView } from './CandyView';

/** The page does not open in the first seconds of the game, because data from the server may still be missing. */
const STARTUP_SECONDS = 3;

/** Opens the page of the candy town. The page appears and disappears behind clouds. */
@viewController('CandyViewController')
export class CandyViewController extends EventPageController<CandyView> {
  private readonly creationTime = TickManager.timestamp;

  protected get rules(): CandyController | undefined {
    return Entry.getController('CandyController');
  }

  /**
   * Loads how far the other players have come. Without a connection, the page shows the town as it was at the last
   * visit.
   */
  protected override async checkReady(): Promise<boolean> {
    if (TickManager.timestamp - this.creationTime <= STARTUP_SECONDS) {
      TipsManager.instance?.show('UI_internet_check');
      return false;
    }
    const { town } = this.rules ?? {};
    if (town?.isPlaying || town?.isFinished) await town.refreshMathData();
    return true;
  }

  /** Covers the page with clouds, then hides it. */
  async hideViewBySelf(): Promise<void> {
    const view = this.getView();
    if (!view?.isActive()) return;
    await view.coverWithClouds();
    await hideAndWait(this);
  }

  getGoBtnRec(): Rect | undefined {
    return this.getView()?.getGoBtnRec();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CandyViewController: CandyViewController;
  }
}
