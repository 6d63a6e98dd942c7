/*
 * Sells card boxes for a watched video or for diamonds, within a daily limit. `updateData` turns
 * configuration rows into offers, and `buy` checks the limit and picks the way to pay. Both ways
 * end in `grant`, which counts the purchase, hands out the rewards, syncs the player's data and
 * announces the change so that the views redraw. The counters live in the player's card data, not
 * in this class.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { PackArrayModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { watchOrSkip } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnRewardType, type RewardItem } from '#schema/pb';
import { CardController } from '../CardController';
import type { VideoChestView } from './VideoChestView';

/**
 * One configured offer. It holds the limit but not the purchases already made, so ask
 * `countLeftToday` for what is left.
 */
export interface ChestOffer {
  readonly rewards: readonly RewardItem[];
  readonly expendType: ResourceType.Video | ResourceType.Diamond;
  /** Price in diamonds, for offers that are sold for diamonds. */
  readonly expendNumber: number;
  /** Number of purchases allowed each day. Offers with the same `expendType` share one counter. */
  readonly limitedTimes: number;
}

/**
 * Rows of the configuration, in the order in which the shop lists them.
 */
const OFFER_IDS = ['9990002', '9990003'];
/** For the statistics: the player got the card boxes in this shop. */
const CHEST_SOURCE = 6;

/** Offers card boxes for a video or for diamonds, with a daily limit. */
@registerClass('VideoChestViewController')
export class VideoChestViewController extends BaseViewController<VideoChestView> {
  updateData(): ChestOffer[] {
    return OFFER_IDS.flatMap((id) => {
      // The row stores goods, kind of payment, price and limit in this order. A row that doesn't
      // exist gives no goods and is left out below.
      const [goods = '', kind, diamonds, limit] = PackArrayModel.getModelById(id)?.unlockprice ?? [];
      if (!goods) return [];
      return {
        rewards: convertConfigPropsToPbDatas(goods),
        expendType: Number(kind) === ResourceType.Diamond ? ResourceType.Diamond : ResourceType.Video,
        expendNumber: Number(diamonds),
        limitedTimes: Number(limit),
      };
    });
  }

  countLeftToday({ expendType, limitedTimes }: ChestOffer): number {
    const save = CardController.instance?.userCardData;
    // Without loaded card data nothing counts as left, so buttons are disabled and `buy` refuses.
    if (!save) return 0;
    const isVideo = expendType === ResourceType.Video;
    // With a limit of 3 and 2 videos watched, 1 is left, however many boxes were bought for
    // diamonds. The result drops below zero if the counter exceeds the limit, so callers compare
    // with 0 instead of testing for equality.
    return limitedTimes - (isVideo ? save.videoChestBuyNumber : save.videoChestByDiamondNumber);
  }

  buy(offer: ChestOffer): void {
    if (this.countLeftToday(offer) <= 0) return;
    if (offer.expendType === ResourceType.Video) this.watchVideo(offer);
    else this.spend(offer);
  }

  private watchVideo(offer: ChestOffer): void {
    // The counter rises in `grant`, so a video that was not watched to the end uses up no
    // purchase.
    watchOrSkip(RewardAdSpot.CardVideoChest, (watched) => watched && this.grant(offer, GetType.Video));
  }

  private spend(offer: ChestOffer): void {
    // Takes the diamonds and tells whether that worked. If there is no player manager, the result
    // is undefined and counts as not paid.
    const isPaid = PlayerManager.instance?.userResData.minusResource(
      ResourceType.Diamond,
      offer.expendNumber,
      UseType.BuyProp,
    );
    if (isPaid) this.grant(offer, GetType.DiamondBuy);
    else TipsManager.instance?.show('tishi_nodiamond');
  }

  private grant(offer: ChestOffer, getType: GetType): void {
    const { rewards, expendType, expendNumber, limitedTimes } = offer;
    const save = CardController.instance?.userCardData;
    const isVideo = expendType === ResourceType.Video;
    // Counted before anything is announced, so that listeners that call `countLeftToday` already
    // see the new number.
    if (save && isVideo) save.videoChestBuyNumber += 1;
    else if (save) save.videoChestByDiamondNumber += 1;
    // Handed to the reward display and also called directly below, so listeners must cope with
    // more than one event for the same purchase.
    const announce = () => Entry.getManager(EventManager)?.dispatchEvent(EventName.CARD_VIDEO_CHEST_CHANGE);
    FunctionsUtils.takeAndShowReward(rewards, getType, undefined, announce);
    // Comes after the counter and the rewards have been dealt with, so that one sync covers both.
    PlayerManager.sync();
    announce();
    for (const { type, itemId, amount } of rewards) {
      // Only merge items can be card boxes; other rewards in the offer are not reported as boxes.
      if (type === EnRewardType.REWARD_TYPE_MERGE_ITEM) {
        CardController.instance?.trackCardBoxGet(itemId, CHEST_SOURCE, amount);
      }
    }
    trackEvent('chest_buy', {
      buy_id: rewards[0]?.itemId ?? '',
      buy_type: expendType,
      buy_expend: expendNumber,
      buy_surplus: isVideo ? this.countLeftToday(offer) : limitedTimes,
    });
  }
}
