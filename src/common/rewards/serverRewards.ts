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
import { takeStoreCards } from '../pay/takeStoreCards';
import { announceUnclaimed } from './unclaimedChanged';

/** What a change of the years-eve event means. */
export enum ZChangeType {
  NONE = 0,
  BRANGER = 1,
  ZODIAC = 2,
}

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
export type Claim<Reply extends Message = Message> =
  | { readonly outcome: 'granted'; readonly content: Reply }
  | { readonly outcome: 'refused'; readonly code: number }
  | { readonly outcome: 'unanswered' };

/**
 * Claims a reward that the server decides on. The save travels with the claim, and the answer's amounts are laid over
 * it, with what has come or gone since. Never rejects. `expected` are refusals that are no fault: somebody else was faster.
 */
export async function claimFromServer<Reply extends Message>(
  message: Message,
  reply: GenMessage<Reply>,
  getType: GetType,
  expected: readonly EnErrorCode[] = [],
): Promise<Claim<Reply>> {
  if (!PlayerManager.synchronizeUserData()) return { outcome: 'unanswered' };
  const letGo = PlayerManager.requests.hold();
  const spinner = LoadingManager.instance?.showLoading();
  const request = NetworkManager.session.POST(idOfMessage(message), message);
  try {
    await SaveUserDataRequestQueue.appendRequest(request);
    takeStoreCards(request.response);
    const part = request.response?.takeResponsePart(reply);
    if (!part?.isSuccess) return { outcome: 'refused', code: part?.code ?? 0 };
    const content: Reply & { readonly change?: RewardChange } = part.content;
    if (content.change) acceptChange(content.change, getType);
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

function acceptChange(change: RewardChange, getType: GetType): void {
  replaceServerRewardData(change, getType);
  const player = PlayerManager.instance;
  if (player) player.lastUpedUserDataVersion = change.version;
}

export function replaceServerRewardData(change: RewardChange | undefined, getType: GetType): void {
  const player = PlayerManager.instance;
  if (!change || !player) return;
  player.userData.version = change.version;
  player.takeStated(change.version, (sent, live, isHere) => {
    for (const each of change.changes) {
      // The server's save has brought everything but what lies in the records of events.
      if (isHere && !isOfEvent(each)) continue;
      const since = sent ? heldIn(live, each) - heldIn(sent, each) : 0;
      replaceData({ ...each, amount: Math.max(0, each.amount + since) }, getType);
    }
  });
}

type ChangeTaker = (change: ChangeItem) => void;
const changeTakers = new Map<Event, ChangeTaker>();

/** For an event that keeps in its record what the server counts: `liesInRecord` names them. */
export function registerChangeTaker(event: Event, take: ChangeTaker): void {
  changeTakers.set(event, take);
}

const liesInRecord = ({ activityType, itemType }: ChangeItem): boolean =>
  activityType === Event.ACTIVITY_TYPE_JIGSAW ||
  activityType === Event.ACTIVITY_TYPE_YEAR_EVE ||
  (activityType === Event.ACTIVITY_TYPE_CANDY && !itemType);

const isOfEvent = (change: ChangeItem): boolean => change.activityId !== '' && liesInRecord(change);

/** How much a save holds of what a change speaks of. */
function heldIn(save: UserData, { activityId, activityType, itemType, itemId }: ChangeItem): number {
  const { activityData, propertyData, resourceData, yearsEveData } = save;
  if (activityId && activityType === Event.ACTIVITY_TYPE_JIGSAW)
    return activityData?.jigsawData?.blocks.find(({ point }) => point === itemType)?.value ?? 0;
  if (activityId && activityType === Event.ACTIVITY_TYPE_YEAR_EVE) {
    if (itemType === ZChangeType.BRANGER) return yearsEveData?.banger ?? 0;
    return yearsEveData?.zodiacs.find(({ id }) => id === itemId)?.count ?? 0;
  }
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
  if (liesInRecord(change)) changeTakers.get(change.activityType)?.(change);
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
  save.resData.trackResEvent(resourceType, changeAmount, { getType, price: 0 });
  dispatch(EventName.UP_RES, {
    resourceType,
    addValue: changeAmount,
    animationPoint: { x: 0, y: 0 },
    isNotShowAnimation: true,
  });
}
