import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { PlatformManager } from '#platform/PlatformManager';
import type { RewardItem } from '#schema/pb';
import { contentsOf, payReward } from '../payReward';
import { lastPlace } from './entries';
import type { SidebarRewardView } from './SidebarRewardView';

/** Douyin keeps games in its side bar: who has come from there once is rewarded, all others are shown the way. */
@registerClass('SidebarRewardViewController')
export class SidebarRewardViewController extends BaseViewController<SidebarRewardView> {
  private hasSidebar = false;

  override onInit(): void {
    PlatformManager.instance.platform?.checkScene((exists) => {
      this.hasSidebar = exists;
      Entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);
    });
  }

  /** There is something to get. */
  sidebarIsExist(): boolean {
    return this.hasSidebar && PlayerManager.instance?.userData.playerData.getSidebarReward === false;
  }

  canGetReward(): boolean {
    return lastPlace.launchFrom === 'homepage' && lastPlace.location === 'sidebar_card';
  }

  getRewards(): readonly RewardItem[] {
    return contentsOf('douyinSidebar');
  }

  clickReceiveReward(): void {
    const isDue = this.canGetReward();
    this.hideView(() => {
      if (isDue) void payReward('douyinSidebar', GetType.Subscribe, { getSidebarReward: true });
      else PlatformManager.instance.platform?.navigateToScene('sidebar');
    });
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SidebarRewardViewController: SidebarRewardViewController;
  }
}
