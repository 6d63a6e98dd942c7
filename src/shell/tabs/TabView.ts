import { TabStage } from '#common/tabs/TabStage';
import { Sprite } from '#engine/components/Sprite';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { BaseTabView } from './BaseTabView';
import type { TabViewController } from './TabViewController';

interface Cups {
  /** Seconds until the cup that the player is in ends; 0 without one. */
  readonly remainingSeconds: number;
}

/** The tab bar of the main module. */
@registerClass('TabView')
export class TabView extends BaseTabView {
  viewPrefabDirectory(): string {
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
    if (stage !== TabStage.Cup) return false;
    (this.viewController as TabViewController).showCupView();
    return true;
  }

  selectPreviousTab(): void {
    const bar = this.tabBar;
    bar?.setCurrentSelectedIndex(bar.previousSelectedIndex, true);
  }

  startCupCountTimer(): void {
    const seconds = Entry.getController<Cups>('CupController')?.remainingSeconds ?? 0;
    this.tabs.startCountDownTimer(TabStage.Cup, seconds);
  }

  /** An event's room has a picture of its own. */
  setBuidIcon(): void {
    const icon = this.getComponentWithName('icon', Sprite);
    const rooms = Entry.getController<{ isActivityRoomShown: boolean }>('RoomViewController');
    const frame = this.getSpriteFrameWithName(rooms?.isActivityRoomShown ? 'icon_build01' : 'icon_build');
    if (icon && frame) icon.spriteFrame = frame;
  }

  private refreshRedDot(): void {
    Entry.getManagerByName<{ sendRedDotRefresh(type: string): void }>('RedDotManager')?.sendRedDotRefresh(
      'NewChallenge',
    );
  }
}
