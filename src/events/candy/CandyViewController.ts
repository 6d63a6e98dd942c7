import { EventPageController } from '#activity/kit/pages/EventPageController';
import type { Rect } from '#engine/math';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { hideAndWait } from '#framework/views/hideAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import type { CandyController } from './CandyController';
import type { CandyView } from './CandyView';

/** The page does not open in the first seconds after this controller was created. */
const STARTUP_SECONDS = 3;

/** Opens the page of the candy town. */
@viewController('CandyViewController')
export class CandyViewController extends EventPageController<CandyView> {
  private readonly creationTime = TickManager.timestamp;

  protected get rules(): CandyController | undefined {
    return Entry.getController('CandyController');
  }

  /**
   * Returns false in the first seconds (`STARTUP_SECONDS`). Later it returns true, even if the request for the players'
   * progress fails.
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

  /** Hides the town behind clouds, then closes the page. */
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
