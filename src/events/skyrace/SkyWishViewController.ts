import { buy } from '#common/pay/buy';
import { showRewards } from '#common/rewards/showRewards';
import { GiftModel } from '#config/generated/models';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { EnPayPointType, type RewardItem } from '#schema/pb';
import type {} from './SkyCompetitionViewController';
import type { SkyWishView } from './SkyWishView';

/** The pay id with which the other things of a wish are kept, too. */
const KEPT = '180096';

/** Lets the player make his wish, and gives it to him. */
@viewController('SkyWishViewController')
export class SkyWishViewController extends BaseViewController<SkyWishView> {
  get price(): number {
    return GiftModel.getModelById(KEPT)?.price ?? 0;
  }

  /** The goods come by themselves, and close the wish. */
  async pay(): Promise<void> {
    const { wish } = this;
    if (!wish?.left.length) return;
    trackEvent('skynote_reserve_wish', { wish_type: wish.kind });
    await buy({
      point: EnPayPointType.WISH_GIFT,
      id: KEPT,
      price: this.price,
      name: '心愿保留',
      rewards: wish.left,
    });
  }

  /** What is kept becomes the player's. */
  take(): void {
    const rewards = this.wish?.settle() ?? [];
    this.hideView();
    if (rewards.length) void this.celebrate(rewards);
  }

  /** Bought things have come: with the chosen one, or alone when their wish is over. Another wish stays open. */
  deliver(bought: readonly RewardItem[]): void {
    if ((this.wish?.kept.length ?? 0) > 1) this.take();
    else void showRewards(bought);
  }

  private async celebrate(rewards: readonly RewardItem[]): Promise<void> {
    await Entry.getController('SkyCompetitionViewController')?.getView()?.showMeteors();
    await showRewards(rewards);
  }

  private get wish() {
    return Entry.getController('SkyController')?.wish;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SkyWishViewController: SkyWishViewController;
  }
}
