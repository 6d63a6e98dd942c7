import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import type { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { dispatch } from '#framework/EventManager';
import { EventName, PropType } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { LoadingManager } from '#framework/views/LoadingManager';
import { NetworkManager } from '#net/NetworkManager';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import type { EnErrorCode } from '#schema/apiMsg';
import { idOfMessage } from '#schema/messages';
import { type ChangeItem, EnActivityType as Event, type RewardChange, type UserData } from '#schema/pb';
import { applyStoreCards } from '../pay/applyStoreCards';
import { announceUnclaimed } from './unclaimedChanged';

/** Events that pay in things of the main game. */
const PAY_NORMALLY: readonly number[] = [
  Event.ACTIVITY_TYPE_FIREFLY,
  Event.ACTIVITY_TYPE_CANDY,
  Event.ACTIVITY_TYPE_CHRISTMAS,
  Event.ACTIVITY_TYPE_SKY,
];

/**
 * How a claim ended. Refused: the server has decided, asking again changes nothing. Unanswered: nobody knows, so it may
 * be asked again; what was granted meanwhile comes with the answer then, once.
 */
export type ClaimResult<Reply extends Message = Message> =
  | { readonly outcome: 'granted'; readonly content: Reply }
  | { readonly outcome: 'refused'; readonly code: number }
  | { readonly outcome: 'unanswered' };

/**
 * Claims a reward that the server decides on. The save travels with the claim, and the answer's amounts are laid over
 * it, with what has come or gone since. Never rejects. `expected` are refusals that are no fault: somebody else was faster.
 * What the player has not asked for shows no spinner.
 */
export async function claimFromServer<Reply extends Message>(
  message: Message,
  reply: GenMessage<Reply>,
  getType: GetType,
  expected: readonly EnErrorCode[] = [],
  isAsked = true,
): Promise<ClaimResult<Reply>> {
  if (!PlayerManager.writeLocalSave()) return { outcome: 'unanswered' };
  const letGo = PlayerManager.requests.begin();
  const spinner = isAsked ? LoadingManager.instance?.showLoading() : undefined;
  const request = NetworkManager.session.POST(idOfMessage(message), message);
  try {
    await SaveUserDataRequestQueue.appendRequest(request);
    applyStoreCards(request.response);
    const part = request.response?.takeResponsePart(reply);
    if (!part?.isSuccess) return { outcome: 'refused', code: part?.code ?? 0 };
    const content: Reply & { readonly change?: RewardChange } = part.content;
    replaceServerRewardData(content.change, getType);
    return { outcome: 'granted', content };
  } catch (error) {
    const code = request.response?.errorCode;
    const isFault = code === undefined || !expected.includes(code);
    Logger[isFault ? 'error' : 'info'](`${message.$typeName} was not granted.`, error);
    return code === undefined ? { outcome: 'unanswered' } : { outcome: 'refused', code };
  } finally {
    letGo();
    LoadingManager.instance?.hideLoading(spinner);
  }
}

export function replaceServerRewardData(change: RewardChange | undefined, getType: GetType): void {
  if (!change) return;
  PlayerManager.instance?.applyServerAmounts(change.version, (sent, live) => {
    for (const each of change.changes) {
      const since = sent ? heldIn(live, each) - heldIn(sent, each) : 0;
      replaceData({ ...each, amount: Math.max(0, each.amount + since) }, getType);
    }
  });
}

/** What the server counts in the record of an event. */
interface RecordCount {
  take(change: ChangeItem): void;
  /** How much of it a save holds; needed by whoever sets the amount, since play goes on while the answer comes. */
  heldIn?(save: UserData, change: ChangeItem): number;
}
const recordCounts = new Map<Event, RecordCount>();

export function registerRecordCount(event: Event, count: RecordCount): void {
  recordCounts.set(event, count);
}

/** Nothing for things of the main game, which events also pay. */
const recordCountOf = ({ activityId, activityType, itemType }: ChangeItem): RecordCount | undefined =>
  activityId && !(itemType && PAY_NORMALLY.includes(activityType)) ? recordCounts.get(activityType) : undefined;

/** How much a save holds of what a change speaks of. */
function heldIn(save: UserData, change: ChangeItem): number {
  const count = recordCountOf(change);
  if (count) return count.heldIn?.(save, change) ?? 0;
  const { itemType, itemId } = change;
  const { propertyData, resourceData } = save;
  if (itemType === PropType.ITEM)
    return propertyData?.unclaimedDatas.find((each) => each.itemId === itemId)?.count ?? 0;
  return resourceData?.resMap.find(({ type }) => String(type) === itemId)?.value ?? 0;
}

/** Lays one change over the save; its amount is absolute. */
export function replaceData(change: ChangeItem | undefined, getType: GetType): void {
  if (!change) return;
  if (change.activityType && change.activityId) replaceActivityData(change, getType);
  else replaceNormalData(change, getType);
}

export function replaceActivityData(change: ChangeItem, getType: GetType): void {
  if (change.activityType === Event.ACTIVITY_TYPE_MATCH_CARD) return;
  const count = recordCountOf(change);
  if (count) count.take(change);
  else if (PAY_NORMALLY.includes(change.activityType)) replaceNormalData(change, getType);
  else Logger.error('活动类型不支持', change.activityType);
}

export function replaceNormalData(change: ChangeItem, getType: GetType): void {
  const save = PlayerManager.instance?.userData;
  const { activityType, itemType, itemId, amount, changeAmount } = change;
  if (!save || activityType === Event.ACTIVITY_TYPE_MATCH_CARD) return;
  if (itemType === PropType.ITEM) {
    save.unclaimedData.unclaimedItemData.setItemData(itemId, amount);
    announceUnclaimed();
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
