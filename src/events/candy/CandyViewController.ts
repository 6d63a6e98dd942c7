import { EventPageController } from '#activity/kit/EventPageController';
import type { Rect } from '#engine/math';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/TickManager';
import { hideAndWait } from '#framework/views/hideAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import type { CandyController } from './CandyController';
import type { CandyView } from './CandyView';

/** Seconds after the start of the game in which the server's news are still on their way. */
const STARTUP_SECONDS = 3;

/** Opens the candy town, which comes and goes behind clouds of its own. */
@viewController('CandyViewController')
export class CandyViewController extends EventPageController<CandyView> {
  private readonly creationTime = TickManager.timestamp;

  protected get rules(): CandyController | undefined {
    return Entry.getController('CandyController');
  }

  /** The others have gone on. Without a connection the town is as it was seen last. */
  protected override async checkReady(): Promise<boolean> {
    if (TickManager.timestamp - this.creationTime <= STARTUP_SECONDS) {
      TipsManager.instance?.show('UI_internet_check');
      return false;
    }
    const { town } = this.rules ?? {};
    if (town?.isPlaying || town?.isFinished) await town.refreshMathData();
    return true;
  }

  /** The clouds close before it, and it has gone when they part. */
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
