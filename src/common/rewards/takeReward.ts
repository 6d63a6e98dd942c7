/*
 * Applies one reward to the current save and notifies the views. A reward that maps to a resource
 * changes that balance, or only refreshes it if the server has already delivered the amount. Any
 * other reward goes to its registered handler and to a table of functions by kind. Without a
 * current save, nothing happens.
 */
import { GrowFundModel, LifelongFundModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { ResourceChangeOptions } from '#data/parts/UserResDataModel';
import type { ResourceChange } from '#data/ResourceChange';
import { unsentPlay } from '#data/sync/unsentPlay';
import type { UserDataModel } from '#data/UserDataModel';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import type { PlainEvent } from '#framework/hooks/EventPayloads';
import { Logger } from '#framework/host/Logger';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import type {} from './CountChange';
import { canBeGranted, rewardHandlerOf } from './rewardHandlers';
import { resourceOfReward } from './rewardKinds';
import { dispatchUnclaimedChange } from './unclaimedChanged';

interface Grant {
  readonly save: UserDataModel;
  readonly reward: RewardItem;
  readonly options: ResourceChangeOptions;
  /** True if the server has already added the reward to the save. */
  readonly isDelivered: boolean;
}

/** Events that are dispatched when a reward changes these resources. */
const COUNTER_EVENTS = new Map<ResourceType, typeof EventName.UP_STUFF_VALUE | typeof EventName.UP_SHELL_VALUE>([
  [ResourceType.TangYuan, EventName.UP_STUFF_VALUE],
  [ResourceType.Shell, EventName.UP_SHELL_VALUE],
]);

/**
 * Consulted only for rewards without a resource. An entry for a kind that `resourceOfReward` knows
 * would never run.
 */
const GRANT_BY_KIND: Readonly<Record<number, (taking: Grant) => void>> = {
  [Kind.REWARD_TYPE_MERGE_ITEM]({ save, reward, options, isDelivered }) {
    // A delivered item is already among the received items, and adding it again would double it.
    if (!isDelivered) save.unclaimedData.addItem(reward.itemId, options.getType ?? GetType.None, reward.amount);
    // `isNotSaveData` holds back only this notice. The item has been added by then.
    if (!options.isNotSaveData) dispatchUnclaimedChange();
  },
  [Kind.REWARD_TYPE_AVATAR_BOX]: ({ save, reward }) => save.resData.addDecorate(reward),
  [Kind.REWARD_TYPE_BUSINESS_CARD]: ({ save, reward }) => save.resData.addDecorate(reward),
  [Kind.REWARD_TYPE_GROWTH_FUND]({ save }) {
    activateFund(save.shopData.growthFund, GrowFundModel.getModelByIndex(0)?.id, EventName.UP_GROWTH_FUND);
  },
  [Kind.REWARD_TYPE_LIFELONG__FUND]({ save }) {
    activateFund(save.shopData.lifelongLevelFund, LifelongFundModel.getModelByIndex(0)?.id, EventName.UP_LIFELONG_FUND);
  },
  [Kind.REWARD_TYPE_CARD]({ reward, options, isDelivered }) {
    // A delivered card is not added again. Only the red dot is brought up to date.
    if (isDelivered) Entry.getController('CardController')?.refreshRedDot();
    else Entry.getController('CardController')?.addCard(reward.itemId, options.getType ?? GetType.DiamondBuy, false);
  },
  [Kind.REWARD_TYPE_SHORT_VIDEO]({ save }) {
    save.shopData.shortVideoGift.isPaied = true;
    dispatch(EventName.UP_SHORT_VIDEO);
  },
};

/** Grants one reward. Ignores unknown kinds of rewards. */
export function takeReward(reward: RewardItem, options: ResourceChangeOptions, isDelivered = false): void {
  const save = PlayerManager.instance?.userData;
  if (!save) return;
  // Only a grant made here is news to the server. A delivered reward leaves `unsentPlay` as it is.
  if (!isDelivered) unsentPlay.recordAction();
  const resource = resourceOfReward(reward.type);
  // This can fail only for kinds listed in `handlers`, for example while the code of their event
  // is not loaded. Unknown kinds pass, and are then ignored without a message.
  if (!canBeGranted(reward))
    Logger.error(`A reward of kind ${Kind[reward.type]} is lost, because no feature can grant it now.`);
  // The comparison with undefined also lets a resource with the number 0 count as found.
  if (resource === undefined) {
    rewardHandlerOf(reward.type)?.grant(reward, options.getType);
    GRANT_BY_KIND[reward.type]?.({ save, reward, options, isDelivered });
    return;
  }
  // For example, 20 granted diamonds raise the balance by 20, while 50 purchased ones leave it
  // unchanged, because the save already contains them.
  if (isDelivered) save.resData.refreshResource(resource, reward.amount, options);
  else save.resData.addResource(resource, reward.amount, options);
  // Must follow the change above, because the event carries the balance read from the save.
  dispatchCounterEvent(save, resource, reward.amount, options);
}

/**
 * Updates the fund before dispatching, so that listeners find it paid and its first row gained.
 */
function activateFund(
  fund: { isPaied?: boolean; gainRewards: string[] },
  firstRow: string | undefined,
  event: PlainEvent,
): void {
  fund.isPaied = true;
  // The id is undefined if the config table has no first row. The fund is still activated.
  if (firstRow) fund.gainRewards.push(firstRow);
  dispatch(event);
}

function dispatchCounterEvent(
  save: UserDataModel,
  resource: ResourceType,
  addValue: number,
  { startWorldPoint }: ResourceChangeOptions,
): void {
  const event = COUNTER_EVENTS.get(resource);
  // Sends the new total, whereas the bingo event below sends the amount of the change.
  if (event) dispatch(event, { isShowAnimation: false, value: save.resData.getResourceByType(resource) });
  if (resource !== ResourceType.BingoCoin) return;
  dispatch(EventName.UP_BINGO_COIN, {
    resourceType: resource,
    addValue,
    isNotShowAnimation: true,
    isRealNumber: true,
    arc: true,
    animClear: true,
    animationPoint: startWorldPoint,
    targetWorldPoint: { x: 0, y: 0 },
    passCardId: '',
  });
}

/**
 * Merges the payload type of this event into the shared interface, so that the dispatch above is
 * type-checked. It has no effect at run time.
 */
declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.UP_BINGO_COIN]: ResourceChange & {
      readonly arc: boolean;
      readonly animClear: boolean;
      readonly passCardId: string;
    };
  }
}
