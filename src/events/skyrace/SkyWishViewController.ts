import { buy } from '#common/pay/buy';
import { showRewards } from '#common/rewards/showRewards';
import { GiftModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { LoadingManager } from '#framework/views/LoadingManager';
import { TipsManager } from '#framework/views/TipsManager';
import { EnPayPointType, type RewardItem } from '#schema/pb';
import type {} from './SkyCompetitionViewController';
import type { SkyWishView } from './SkyWishView';

/** ID of the purchase that gives the remaining stars of a wish. */
const KEEP_ALL_GIFT_ID = '180096';
/** Seconds after the payment for which the wish continues until the remaining stars arrive. */
const MAX_DELIVERY_SECONDS = 60;

/** Controller of the wish window. It sells the remaining stars and ends the wish. */
@viewController('SkyWishViewController')
export class SkyWishViewController extends BaseViewController<SkyWishView> {
  /** Unix time in seconds at which the player has paid the remaining stars. 0 if they are not on their way. */
  private paidAt = 0;

  get price(): number {
    return GiftModel.getModelById(KEEP_ALL_GIFT_ID)?.price ?? 0;
  }

  /** Starts the purchase of the remaining stars. `showBoughtRewards` is called when it is delivered. */
  async pay(): Promise<void> {
    const { wish } = this;
    if (!wish?.rewardsForSale.length) return;
    trackEvent('skynote_reserve_wish', { wish_type: wish.kind });
    const isPaid = await buy({
      point: EnPayPointType.WISH_GIFT,
      id: KEEP_ALL_GIFT_ID,
      price: this.price,
      name: '心愿保留',
      rewards: wish.rewardsForSale,
    });
    if (isPaid && wish.keptRewards.length === 1) this.paidAt = TickManager.timestamp;
  }

  /**
   * Ends the wish, closes the window, and shows the chosen and the bought rewards. The wish continues if the save cannot
   * be uploaded, because the server grants the chosen star only if it has seen it. It also continues while the bought
   * stars are on their way. When they arrive, it ends by itself.
   */
  async claim(): Promise<void> {
    const hasAllStars = (this.wish?.keptRewards.length ?? 0) > 1;
    if (!hasAllStars && TickManager.timestamp - this.paidAt < MAX_DELIVERY_SECONDS) {
      TipsManager.instance?.show('pay_on_its_way');
      return;
    }
    const spinner = LoadingManager.instance?.showLoading();
    const isUploaded = await PlayerManager.upload();
    LoadingManager.instance?.hideLoading(spinner);
    if (!isUploaded) {
      TipsManager.instance?.show('UI_internet_error');
      return;
    }
    this.paidAt = 0;
    const rewards = this.wish?.end() ?? [];
    this.hideView();
    if (rewards.length) void this.showClaimedRewards(rewards);
  }

  /**
   * Called when the bought stars are delivered. Shows them together with the chosen star and ends the wish. If their
   * wish has already ended, only shows the bought rewards.
   */
  showBoughtRewards(bought: readonly RewardItem[]): void {
    if ((this.wish?.keptRewards.length ?? 0) > 1) void this.claim();
    else void showRewards(bought);
  }

  private async showClaimedRewards(rewards: readonly RewardItem[]): Promise<void> {
    await Entry.getController('SkyCompetitionViewController')?.getView()?.showMeteors();
    await showRewards(rewards);
  }

  private get wish() {
    return Entry.getController('SkyController')?.wish;
  }
}
