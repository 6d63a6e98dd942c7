/*
 * Adds to the shared tab view what only the main game needs: the list of cups, the cup countdown
 * and the picture on the room's tab. The cup tab is special because its list opens above the
 * current page. If the list fails to open, the controller calls `selectPreviousTab` to bring the
 * selection back to that page.
 */
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import type { TabBarViewController } from '#common/tabs/TabBarViewController';
import { TabStage } from '#common/tabs/TabStage';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { BaseTabView } from './BaseTabView';
import type { TabViewController } from './TabViewController';

/** Tab bar of the main game. */
@registerClass('TabView')
export class TabView extends BaseTabView {
  override viewPrefabDirectory(): string {
    return 'gameassets/-views/main';
  }

  override onTabBarInit(): void {
    for (const event of [
      EventName.UP_LEVEL,
      EventName.ACTIVITY_OPEN_STATUS_CHANGE,
      EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE,
    ]) {
      this.addEventListener(event, () => this.refreshRedDot());
    }
  }

  override onOpen(): void {
    this.startCupCountTimer();
    this.setBuidIcon();
  }

  override customShowViewTabStages(): readonly TabStage[] {
    return [TabStage.Cup];
  }

  override onCustomShowViewAt(stage: TabStage): boolean {
    // False means that nothing was opened here for this tab.
    if (stage !== TabStage.Cup) return false;
    (this.viewController as TabViewController).showCupView();
    return true;
  }

  /** Cancels the list of cups if it is still loading when the player opens another page. */
  override onTabBarViewControllerFocus(page: TabBarViewController, animated = true): void {
    super.onTabBarViewControllerFocus(page, animated);
    const cups = Entry.getController('CupListViewController');
    // A list that is already active stays open. Only one that is marked visible without an active
    // view is hidden.
    if (cups?.isViewVisible && !cups.getView()?.isActive()) cups.hideView();
  }

  /** Selects the tab of the current page again. */
  selectPreviousTab(): void {
    const stage = this.stageOf(this.topViewController());
    // Sets the index directly, so `tabBarDidSelectIndex` isn't asked again. Without a current page
    // the selection stays as it is.
    if (stage !== undefined) this.tabBar?.setCurrentSelectedIndex(stage, true);
  }

  startCupCountTimer(): void {
    const cups = Entry.getController('CupController');
    // The limited cup takes precedence over the one being played.
    const cupId = cups?.inLimitCupActivity ? cups.limitCupId : cups?.doingLevelCupId;
    const cup = cupId ? cups?.userCupData?.getCupData(cupId) : undefined;
    // Without a cup the countdown gets 0 seconds.
    this.tabs.startCountDownTimer(TabStage.Cup, cup?.interval ?? 0);
  }

  /** Updates the picture on the tab of the room. Rooms of events have their own picture. */
  setBuidIcon(): void {
    const icon = this.getComponentWithName('icon', Sprite);
    const roomPage = Entry.getController('RoomViewController');
    const frame = this.getSpriteFrameWithName(roomPage?.isActivityRoomShown ? 'icon_build01' : 'icon_build');
    if (icon && frame) icon.spriteFrame = frame;
  }

  private refreshRedDot(): void {
    refreshRedDots(RedDotType.NewChallenge);
  }
}
