/*
 * Turns the rewards of a completed order into changes of the save and a queue of animations.
 * `grantReward` picks the path for each reward: resource, item, card or a share that a feature has
 * registered. The save changes during the call, and only if `apply` is true, while the animations
 * wait in the returned `OrderPayout`. The caller must call `show` on it, or the queued animations
 * never start.
 */
import { BoardController } from '#board/registry/BoardController';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { resourceEarned } from '#data/saveMoments';
import type { Point } from '#engine/math';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { make } from '#schema/codec';
import { EnRewardType, type RewardItem, RewardItemSchema } from '#schema/pb';
import type { BaseTask, TaskReward } from '../orders/BaseTask';
import { BagItemId, TaskRewardType as Type } from '../TaskInterface';
import { OrderPayout } from './OrderPayout';
import { orderShareOf } from './orderShares';
import { putOnMainBoard } from './putOnMainBoard';

export interface PayoutOptions {
  /** World coordinates of the order's cell. */
  readonly from: Point;
  /** False if the server has already added the items, resources and cards to the save. */
  readonly apply: boolean;
}

/** Fields of an order that belongs to a commission. */
interface Commissioned {
  readonly endTalk?: string;
  readonly linkEntrustId?: string;
}

/** Grants the rewards, and returns the payout that shows them later. */
export function grantOrderRewards(
  order: BaseTask,
  rewards: readonly TaskReward[],
  options: PayoutOptions,
): OrderPayout {
  const payout = new OrderPayout();
  for (const reward of rewards) {
    // Each reward has its own guard, so one that throws is logged, for example as "RewardStar of
    // order 1_10001", and the next ones are still granted.
    OrderPayout.logErrors(`${Type[reward.type]} of order ${order.markStr}`, () =>
      grantReward(order, reward, payout, options),
    );
  }
  return payout;
}

function grantReward(
  order: BaseTask,
  { type, count, goodId = '' }: TaskReward,
  payout: OrderPayout,
  options: PayoutOptions,
): void {
  switch (type) {
    case Type.RewardStar:
      // The kind of star is read when the reward is granted, not when the animation starts, so a
      // later change of board does not affect it.
      grantResource(BoardController.currentStarResourceType, count, payout, options);
      return;
    case Type.RewardExp:
      grantResource(ResourceType.Exp, count, payout, options);
      return;
    case Type.RewardDiamond:
      grantResource(ResourceType.Diamond, count, payout, options);
      return;
    case Type.RewardGood:
      // `count` is not used: an order that gives the same item twice has two rewards, each with a
      // count of 1.
      if (options.apply && goodId) grantItem(goodId, options.from, payout);
      return;
    case Type.RewardCard:
      grantCard(order, goodId, count, payout, options);
      return;
    default:
      // `apply` is not passed on, so the share is given in both cases. A type that no feature has
      // registered gives nothing.
      orderShareOf(type)?.giveShare({ count, goodId, from: options.from, payout });
  }
}

/**
 * Adds a resource to the save, unless the server has already done this. Its animation starts when the payout is shown.
 */
function grantResource(type: ResourceType, count: number, payout: OrderPayout, { apply, from }: PayoutOptions): void {
  if (apply) {
    // The animation is turned off here because the payout shows it later. Otherwise the player
    // could see it twice.
    const change = { getType: GetType.Task, price: -1, isNotShowAnimation: true };
    PlayerManager.instance?.userResData.addResource(type, count, change);
  }
  // Emitted even if `apply` is false, so listeners also learn of resources that the server has
  // added.
  resourceEarned.emit(type, count, 'order', from);
  payout.showLater((animationPoint) => {
    const animation = { resourceType: type, addValue: count, animationPoint, fake: !apply };
    Entry.getController('StatusBarViewController')?.showResAnimation(animation);
  });
}

/** Adds the item to the received items. The bag goes to the main board instead, if possible. */
function grantItem(itemId: string, from: Point, payout: OrderPayout): void {
  if (itemId === BagItemId) putOnMainBoard(itemId, from, payout);
  else PlayerManager.instance?.userData.unclaimedData.addItem(itemId, GetType.Task);
}

function grantCard(
  order: BaseTask,
  cardId: string,
  count: number,
  payout: OrderPayout,
  { apply }: PayoutOptions,
): void {
  const card = rewardItem(EnRewardType.REWARD_TYPE_CARD, count, cardId);
  if (apply) FunctionsUtils.takePbRewards([card], GetType.Task);
  // The card is shown whether or not it was added here. The commission ends only through the
  // callback of this view.
  payout.showLater(() =>
    FunctionsUtils.showFullScreenRewardViewReOrder([card], ViewLayer.Top, () => void endCommission(order, cardId)),
  );
}

async function endCommission(order: BaseTask & Commissioned, cardId: string): Promise<void> {
  dispatchUnclaimedChange();
  const { endTalk, linkEntrustId } = order;
  if (endTalk) {
    const talks = Entry.getController('EntrustDialogViewController');
    // The closing talk must finish before the commission is told that its order is complete.
    // Without a controller there is nothing to wait for, and the code goes on.
    await talks?.showDialogPromise(endTalk);
  }
  if (linkEntrustId === undefined) return;
  const commissions = Entry.getController('EntrustController');
  commissions?.onEntrustTaskComplete(linkEntrustId, cardId);
}

const rewardItem = (type: EnRewardType, amount: number, itemId = ''): RewardItem =>
  make(RewardItemSchema, { type, amount, itemId });
