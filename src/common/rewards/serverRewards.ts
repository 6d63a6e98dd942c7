import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import type { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { EventName, PropType } from '#framework/constants/GameEnum';
import { dispatch } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { LoadingManager } from '#framework/views/LoadingManager';
import { NetworkManager } from '#net/NetworkManager';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import type { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { idOfMessage } from '#schema/messages';
import {
  type ChangeItem,
  EnActivityType as Event,
  NsUserDataSchema,
  type RewardChange,
  type UserData,
} from '#schema/pb';
import { applyStoreCards } from '../pay/applyStoreCards';
import { dispatchUnclaimedChange } from './unclaimedChanged';

/** For these events, changes from the server are about items and resources of the main game. */
const EVENTS_WITH_MAIN_REWARDS: readonly number[] = [
  Event.ACTIVITY_TYPE_FIREFLY,
  Event.ACTIVITY_TYPE_CANDY,
  Event.ACTIVITY_TYPE_CHRISTMAS,
  Event.ACTIVITY_TYPE_SKY,
];

/**
 * Result of a claim.
 * refused: the response does not grant the claim.
 * unanswered: no response has arrived, or the claim was not sent. `isInSave` is true if the server has received the save
 * in the claim and has changed it. Then it has granted the claim, and the current save contains the reward.
 */
export type ClaimResult<Reply extends Message = Message> =
  | { readonly outcome: 'granted'; readonly content: Reply }
  | { readonly outcome: 'refused'; readonly code: number }
  | { readonly outcome: 'unanswered'; readonly isInSave?: boolean };

/** True if the server has granted a claim, and only its response was lost. */
export const isInSave = (claim: ClaimResult): boolean => claim.outcome === 'unanswered' && claim.isInSave === true;

/**
 * Sends a claim together with the save, and applies the granted amounts to the current save. Never rejects.
 * `expectedRefusals`: error codes that are logged as information, not as errors.
 * `isRequestedByPlayer`: false to show no loading indicator.
 * `resource`: what the amounts in the response are for, if the response does not name it.
 */
export async function claimFromServer<Reply extends Message>(
  message: Message,
  reply: GenMessage<Reply>,
  getType: GetType,
  expectedRefusals: readonly EnErrorCode[] = [],
  isRequestedByPlayer = true,
  resource?: EventResource,
): Promise<ClaimResult<Reply>> {
  if (!PlayerManager.synchronizeUserData()) return { outcome: 'unanswered' };
  const endRequest = PlayerManager.requests.begin();
  const spinner = isRequestedByPlayer ? LoadingManager.instance?.showLoading() : undefined;
  const request = NetworkManager.session.POST(idOfMessage(message), message);
  try {
    await SaveUserDataRequestQueue.appendRequest(request);
    applyStoreCards(request.response);
    const part = request.response?.takeResponsePart(reply);
    // The server can leave out an empty message. It sends the changed save only if it has granted the claim.
    const isGranted = part ? part.isSuccess : request.response?.takeResponsePart(NsUserDataSchema)?.isSuccess;
    if (!isGranted) return { outcome: 'refused', code: part?.code ?? 0 };
    const content: Reply & { readonly change?: RewardChange } = part?.content ?? make(reply);
    replaceServerRewardData(content.change, getType, resource);
    return { outcome: 'granted', content };
  } catch (error) {
    const code = request.response?.errorCode;
    const isFault = code === undefined || !expectedRefusals.includes(code);
    Logger[isFault ? 'error' : 'info'](`${message.$typeName} was not granted.`, error);
    return code === undefined
      ? { outcome: 'unanswered', isInSave: request.hasChangedSave }
      : { outcome: 'refused', code };
  } finally {
    endRequest();
    LoadingManager.instance?.hideLoading(spinner);
  }
}

/**
 * Applies the amounts of a response to the current save. `resource` is what they are for, if the response does not name
 * it.
 */
export function replaceServerRewardData(
  change: RewardChange | undefined,
  getType: GetType,
  resource?: EventResource,
): void {
  if (!change) return;
  PlayerManager.instance?.applyServerAmounts(change.version, (uploadedSave, currentSave) => {
    for (const each of change.changes) {
      const amountIn = (save: UserData) => getAmountIn(save, each, resource);
      const changeSinceRequest = uploadedSave ? amountIn(currentSave) - amountIn(uploadedSave) : 0;
      const updated = { ...each, amount: Math.max(0, each.amount + changeSinceRequest) };
      if (resource) resource.applyChange(updated);
      else replaceData(updated, getType);
    }
  });
}

/** An event's own resource that the server can change, such as its jigsaw pieces. */
export interface EventResource {
  applyChange(change: ChangeItem): void;
  /**
   * Returns how much of the resource a save contains. Needed if `applyChange` overwrites the amount: the difference
   * between two saves shows what the player has got or used during the request.
   */
  amountIn?(save: UserData, change: ChangeItem): number;
}
const eventResources = new Map<Event, EventResource>();

export function registerEventResource(event: Event, resource: EventResource): void {
  eventResources.set(event, resource);
}

/**
 * Returns the `EventResource` for a change of an event's own resource. undefined for items and resources of the main
 * game.
 */
const eventResourceOf = ({ activityId, activityType }: ChangeItem): EventResource | undefined =>
  activityId ? eventResources.get(activityType) : undefined;

/**
 * Returns the amount of the changed resource in a save. For an item, returns its number among the received items. 0 if
 * the event has no `amountIn`.
 */
function getAmountIn(save: UserData, change: ChangeItem, resource = eventResourceOf(change)): number {
  if (resource) return resource.amountIn?.(save, change) ?? 0;
  const { itemType, itemId } = change;
  const { propertyData, resourceData } = save;
  if (itemType === PropType.ITEM)
    return propertyData?.unclaimedDatas.find((each) => each.itemId === itemId)?.count ?? 0;
  return resourceData?.resMap.find(({ type }) => String(type) === itemId)?.value ?? 0;
}

/** Applies a change from the server to the save. */
export function replaceData(change: ChangeItem | undefined, getType: GetType): void {
  if (!change) return;
  if (change.activityType && change.activityId) replaceActivityData(change, getType);
  else replaceNormalData(change, getType);
}

export function replaceActivityData(change: ChangeItem, getType: GetType): void {
  if (change.activityType === Event.ACTIVITY_TYPE_MATCH_CARD) return;
  const resource = eventResourceOf(change);
  if (resource) resource.applyChange(change);
  else if (EVENTS_WITH_MAIN_REWARDS.includes(change.activityType)) replaceNormalData(change, getType);
  else Logger.error('活动类型不支持', change.activityType);
}

export function replaceNormalData(change: ChangeItem, getType: GetType): void {
  const save = PlayerManager.instance?.userData;
  const { activityType, itemType, itemId, amount, changeAmount } = change;
  if (!save || activityType === Event.ACTIVITY_TYPE_MATCH_CARD) return;
  if (itemType === PropType.ITEM) {
    save.unclaimedData.unclaimedItemData.setItemData(itemId, amount);
    dispatchUnclaimedChange();
    return;
  }
  if (itemType !== PropType.RESOURCE) {
    Logger.error('奖励类型暂不支持!', itemType);
    return;
  }
  const resourceType = Number.parseInt(itemId, 10);
  save.resData.setResourceByType(resourceType, amount);
  if (changeAmount < 0) save.resData.onMinusResource(resourceType, changeAmount);
  save.resData.trackResEvent(resourceType, changeAmount, { getType, price: 0 });
  dispatch(EventName.UP_RES, {
    resourceType,
    addValue: changeAmount,
    animationPoint: { x: 0, y: 0 },
    isNotShowAnimation: true,
  });
}
