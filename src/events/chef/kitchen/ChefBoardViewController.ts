import { isMasked } from '#activity/playerLocation';
import { BaseBoardViewController } from '#board/screen/BaseBoardViewController';
import { startGuide } from '#common/guides';
import { runDuringTransition } from '#common/runDuringTransition';
import { TabStage } from '#common/tabs/TabStage';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import type { Rect } from '#engine/math';
import { viewController } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { AudioManager } from '#framework/sound/AudioManager';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { hideAndWait } from '#framework/views/hideAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { EnActivityType } from '#schema/pb';
import type {} from '../ChefController';
import type {} from '../ChefOverViewController';

/** Time that the main board needs to appear behind the transition. */
const MAIN_BOARD_SECONDS = 0.5;

const rules = () => Entry.getController('ChefController');

/** Opens the kitchen of the cooking contest, and leads back to the main board. */
@viewController('ChefBoardViewController')
export class ChefBoardViewController extends BaseBoardViewController {
  protected override readonly transitionEvent = EnActivityType.ACTIVITY_TYPE_CHEF;
  private openedAt = 0;
  private isLeaving = false;

  override get freeBubbleLimit(): number {
    return packNumber('chefFreeBubbles');
  }

  override get hasFreeBubble(): boolean {
    const record = PlayerManager.instance?.userData.chefData;
    return record !== undefined && record.bubbleTimes < this.freeBubbleLimit;
  }

  override onGameStart(): void {
    const events = Entry.getManager(EventManager);
    for (const change of [EventName.ACTIVITY_OPEN_STATUS_CHANGE, EventName.ACTIVITY_ONLINE_STATUS_CHANGE]) {
      events?.addListener(change, () => this.closeWithEvent(), this);
    }
  }

  /** Opens the kitchen if the event can be played now. */
  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    if (!rules()?.isPlayable) {
      TipsManager.instance?.show('activity_offline');
      return;
    }
    super.showView(arg, (controller) => {
      callback?.(controller);
      startGuide('checkChefTaskGuide');
    });
  }

  override viewDidAppear(): void {
    super.viewDidAppear();
    this.openedAt = TickManager.timestamp;
    Entry.getManager(AudioManager)?.playMusic(AudioPath.COOK_BGMMMMM);
  }

  override viewDidDisappear(): void {
    super.viewDidDisappear();
    const audio = Entry.getManager(AudioManager);
    audio?.playMusic(audio.getCurBGM());
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    trackEvent('activityboard_time', { activity_name: 'cook', cook_time: TickManager.timestamp - this.openedAt });
  }

  toMainBoard(): void {
    const tabs = Entry.getManager('TabBarManager');
    if (this.isLeaving || !this.isViewVisible) return;
    // `jumpToMainBoard()` shows a transition, so the page is hidden without one.
    if (tabs && !tabs.isInMainModule) this.hideView(() => tabs.jumpToMainBoard(), false);
    else void this.returnToMainBoard();
  }

  /** World bounds of the button for the collection book. */
  getAtlasBtnRect(): Rect | undefined {
    return this.bottomView?.getAtlasBtnRect();
  }

  /**
   * Called when any event opens or ends. Destroys the page if the contest can no longer be played, because the next
   * event run has a new kitchen.
   */
  private closeWithEvent(): void {
    if (!this.view || rules()?.isPlayable) return;
    if (!this.isViewVisible) {
      this.destroyView();
      return;
    }
    TipsManager.instance?.show('activity_offline');
    this.hideView(() => {
      this.destroyView();
      // Opens the window with the stars for the power that was left. If another window is open now, this happens
      // automatically later.
      if (rules()?.unclaimedStars && !isMasked()) Entry.getController('ChefOverViewController')?.showView();
    });
  }

  private async returnToMainBoard(): Promise<void> {
    this.isLeaving = true;
    await runDuringTransition(async () => {
      // `hideAndWait()` also continues if the page is already closed, because the event has ended during the
      // transition.
      await hideAndWait(this, (gone) => this.hideView(gone, false));
      const pages = Entry.getManager('TabBarManager')?.currentTabViewController;
      if (!pages?.isInTabBarStage(TabStage.Board)) pages?.showViewController(TabStage.Board, undefined, false);
      await delayPromise(MAIN_BOARD_SECONDS);
    }, this.transitionEvent);
    this.isLeaving = false;
  }
}
