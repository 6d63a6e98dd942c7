import { ActivityType } from '#activity/ActivityType';
import { buy } from '#common/pay/buy';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { GiftModel } from '#config/generated/models';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { EnPayPointType, EnRewardType as Kind, type RewardItem } from '#schema/pb';
import type { GoldenPigGiftView } from './GoldenPigGiftView';

const SHOWN_KINDS: readonly Kind[] = [
  Kind.REWARD_TYPE_POWER,
  Kind.REWARD_TYPE_DIAMOND,
  Kind.REWARD_TYPE_GOLDEN_PIG,
  Kind.REWARD_TYPE_MERGE_ITEM,
];

/**
 * Sells a pack in the golden pig event. The player's pay tag (a group of players with similar payments) decides which
 * pack.
 */
@viewController('GoldenPigGiftViewController')
export class GoldenPigGiftViewController extends BaseViewController<GoldenPigGiftView> {
  get giftModel(): GiftModel | undefined {
    const tag = Entry.getController('GoldenPigController')?.userTag;
    return GiftModel.modelsArray.find(
      ({ actType, pagetitle }) => actType === ActivityType.GoldenPig && pagetitle === tag,
    );
  }

  get rewards(): readonly RewardItem[] {
    const rewards = convertConfigPropsToPbDatas(this.giftModel?.props ?? '');
    return rewards.filter(({ type, amount }) => amount > 0 && SHOWN_KINDS.includes(type));
  }

  /** Starts the payment, and closes the window if it succeeds. `DeliveryController` grants the goods. */
  async buy(): Promise<void> {
    const { giftModel: row, rewards } = this;
    if (!row) return;
    trackEvent('GiftClickBtn', { gift_id: row.id });
    const { id, price, giftname: title } = row;
    const sale = { point: EnPayPointType.POINT_GIFT, id, price, name: '惊喜卡牌盒', title, count: rewards.length };
    const isPaid = await buy(sale);
    if (isPaid) this.hideView();
  }
}
