import { EventPageController } from '#activity/kit/pages/EventPageController';
import { isInBoard } from '#activity/playerLocation';
import { canOpenWindowNow } from '#board/registry/automaticWindows';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import type {} from '#shell/status/StatusBarViewController';
import type { ScratchController } from './ScratchController';
import { ScratchViewOpenType } from './ScratchDefine';
import type { ScratchView } from './ScratchView';

const MIN_SECONDS_BETWEEN_AUTO_OPENS = 600;

/** Opens the page with the scratch card. It can also be opened after play has ended, to use the remaining coins. */
@viewController('ScratchViewController')
export class ScratchViewController extends EventPageController<ScratchView> {
  protected override readonly until = 'endOfShow';
  protected override readonly music = AudioPath.SCRATCH_BGM;
  private lastAutoOpen: number | undefined;

  protected get rules(): ScratchController | undefined {
    return Entry.getController('ScratchController');
  }

  /** Opens the page automatically after the player has received coins, but not too often. */
  tryAutoShowView(): void {
    const now = TickManager.timestamp;
    const isPauseOver = this.lastAutoOpen === undefined || now - this.lastAutoOpen >= MIN_SECONDS_BETWEEN_AUTO_OPENS;
    if (!isPauseOver || !this.rules?.isPlayable || !isInBoard() || !canOpenWindowNow()) return;
    this.lastAutoOpen = now;
    this.showView(ScratchViewOpenType.AUTO);
  }

  /** True while the page is visible and its `isBusy` is true. The event's packs are not offered automatically then. */
  inAllRewardAnim(): boolean {
    return this.view?.isActive() === true && this.view.isBusy;
  }

  /** Hides the views below this page, and moves the status bar above it. */
  override viewDidAppear(): void {
    super.viewDidAppear();
    if (!this.isViewVisible || !this.view?.isActive()) return;
    Entry.getController('StatusBarViewController')?.moveAbove(this.view.boundNode);
    this.viewManager?.hideUINodesBelow(this);
  }

  override viewWillDisappear(): void {
    Entry.getController('StatusBarViewController')?.moveback();
  }

  protected override showLevelTooLow(): void {
    TipsManager.instance?.show('UI_tishi_lowlevel');
  }
}
