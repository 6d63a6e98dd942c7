import { RewardType } from '#common/rewards/FunctionsUtils';
import { CardBoxModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import type { BoardType } from '#framework/constants/BoardType';
import { trackEvent } from '#framework/hooks/trackEvent';
import { make } from '#schema/codec';
import { NcOpenCardBoxSchema, NsOpenCardBoxSchema } from '#schema/pb';
import { drawCard } from './cardRequests';
import type { UserCardDataModel } from './UserCardDataModel';

/** Item id of the card box that gives a card of a permanent album. */
export const MAIN_BOX = '10245';
export const SEASON_BOX = '10248';
export const SMALL_SEASON_BOX = '10290';

const REWARD_TYPES: Readonly<Record<string, RewardType>> = {
  [MAIN_BOX]: RewardType.MAIN_CARD,
  [SEASON_BOX]: RewardType.MATCH_CARD,
  [SMALL_SEASON_BOX]: RewardType.LOW_LEVEL_MATCH_CARD,
};

/** Ids of the boxes in the statistics, the same for all seasons. Small season boxes are not counted. */
const TRACKING_IDS: Readonly<Record<string, string>> = { [MAIN_BOX]: '1350001', [SEASON_BOX]: '1350002' };

export const findSeasonBoxId = (itemId: string, season: string): string =>
  CardBoxModel.modelsArray.find((row) => season && row.seasonId === season && row.itemId === itemId)?.id ?? '';

export const findBoxOfItem = (itemId: string): CardBoxModel | undefined =>
  CardBoxModel.modelsArray.find((row) => row.itemId === itemId);

export const rewardTypeOfBox = (boxId: string): RewardType =>
  REWARD_TYPES[CardBoxModel.getModelById(boxId)?.itemId ?? ''] ?? RewardType.MAIN_CARD;

export function trackBox(itemId: string, source: number, count: number): void {
  const box = TRACKING_IDS[itemId];
  if (box) trackEvent('card_chest_get', { chest_source: source, chest_type: box, count });
}

/** Asks the server to open a card box. Returns the id of the card, or "" if the server gave none. */
export async function openBox(
  boxId: string,
  boardType: BoardType,
  itemIndex: number,
  save: () => UserCardDataModel | undefined,
): Promise<string> {
  const randSeed = save()?.cardBoxSeed ?? 0;
  const message = make(NcOpenCardBoxSchema, { boxId, randSeed, boardType, itemIndex });
  if (!boxId) return '';
  const cardId = await drawCard(message, NsOpenCardBoxSchema, GetType.CardBox, (reply) => reply.cardId);
  if (cardId) save()?.updateCardBoxSeed();
  return cardId ?? '';
}
