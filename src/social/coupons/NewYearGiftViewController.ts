import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import type { RewardItem } from '#schema/pb';
import { launchQuery, takeFromLink } from '../launch/launchQuery';
import { grantPlatformReward, rewardItemsOf } from '../platformRewards';
import type { NewYearGiftView } from './NewYearGiftView';

/** Gives a reward to players who open the game with a coupon link, once for each player. */
@viewController('NewYearGiftViewController')
export class NewYearGiftViewController extends BaseViewController<NewYearGiftView> {
  get rewards(): readonly RewardItem[] {
    return rewardItemsOf('coupons');
  }

  get isGetGift(): boolean {
    return PlayerManager.instance?.userData.playerData.newYearGift ?? false;
  }

  /**
   * Opens the window if the game was opened with a coupon link. If the player already has the reward, only shows a
   * message.
   */
  checkGetReward(): void {
    if (launchQuery().act !== 'coupons') return;
    if (!this.isGetGift) {
      this.showView();
      return;
    }
    takeFromLink('act');
    TipsManager.instance?.show('qq_tips_1');
  }

  /** Removes the coupon from the link only now. If the window could not open, the coupon can be used later. */
  override viewWillAppear(): void {
    takeFromLink('act');
  }

  take(): void {
    this.hideView(() => {
      if (!this.isGetGift) grantPlatformReward('coupons', GetType.NewYearGift, { newYearGift: true });
    });
  }
}
