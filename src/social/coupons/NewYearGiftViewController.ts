import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { openedLinks } from '#platform/openedLinks';
import type { RewardItem } from '#schema/pb';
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
    if (openedLinks.query.act !== 'coupons' || this.isViewVisible) return;
    if (!this.isGetGift) {
      this.showView();
      return;
    }
    openedLinks.remove(['act']);
    TipsManager.instance?.show('qq_tips_1');
  }

  /** Removes the coupon only now. If the game ends before, the next start opens the window again. */
  override viewDidDisappear(): void {
    openedLinks.remove(['act']);
  }

  take(): void {
    this.hideView(() => {
      if (!this.isGetGift) grantPlatformReward('coupons', GetType.NewYearGift, { newYearGift: true });
    });
  }
}
