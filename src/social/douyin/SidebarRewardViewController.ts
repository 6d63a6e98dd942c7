import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { PlatformManager } from '#platform/PlatformManager';
import type { RewardItem } from '#schema/pb';
import { grantPlatformReward, rewardItemsOf } from '../platformRewards';
import { lastLaunch } from './entries';
import type { SidebarRewardView } from './SidebarRewardView';

/** Gives a reward, once, to players who open the game from Douyin's side bar. Other players see how to do it. */
@registerClass('SidebarRewardViewController')
export class SidebarRewardViewController extends BaseViewController<SidebarRewardView> {
  private hasSidebar = false;

  override onInit(): void {
    PlatformManager.instance.platform?.checkScene((exists) => {
      this.hasSidebar = exists;
      Entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);
    });
  }

  /** True if the app has a side bar and the player has not claimed the reward. */
  sidebarIsExist(): boolean {
    return this.hasSidebar && PlayerManager.instance?.userData.playerData.getSidebarReward === false;
  }

  canGetReward(): boolean {
    return lastLaunch.launchFrom === 'homepage' && lastLaunch.location === 'sidebar_card';
  }

  getRewards(): readonly RewardItem[] {
    return rewardItemsOf('douyinSidebar');
  }

  clickReceiveReward(): void {
    const isDue = this.canGetReward();
    this.hideView(() => {
      if (!isDue) PlatformManager.instance.platform?.navigateToScene('sidebar');
      else if (this.sidebarIsExist())
        grantPlatformReward('douyinSidebar', GetType.Subscribe, { getSidebarReward: true });
    });
  }
}
