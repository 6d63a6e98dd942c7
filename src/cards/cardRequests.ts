import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { type ClaimResult, claimFromServer } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import type { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type {} from './UserCardDataModel';

const cardsOf = () => [...(PlayerManager.instance?.userData.cardData?.cardDataMap.values() ?? [])];

/**
 * Asks the server to draw a card. Resolves with its id when the card is in the save, even if the response was lost. If
 * the server draws none, shows a message and resolves with undefined.
 */
export async function drawCard<Reply extends Message>(
  message: Message,
  reply: GenMessage<Reply>,
  getType: GetType,
  idIn: (reply: Reply) => string | undefined,
): Promise<string | undefined> {
  const before = new Map(cardsOf().map(({ id, count }) => [id, count]));
  const claim = await claimFromServer(message, reply, getType);
  if (claim.outcome === 'granted') return idIn(claim.content);
  const drawn = cardsOf().find(({ id, count }) => count > (before.get(id) ?? 0));
  if (!drawn) showCardRequestFailure(claim);
  return drawn?.id;
}

/**
 * Claims a reward of an album. Resolves with `id` if the save then contains the reward, even if the response was lost.
 * Otherwise shows a message and resolves with undefined.
 */
export async function claimAlbumReward<Reply extends Message>(
  message: Message,
  reply: GenMessage<Reply>,
  getType: GetType,
  id: string,
  isGranted: () => boolean | undefined,
): Promise<string | undefined> {
  const claim = await claimFromServer(message, reply, getType);
  if (isGranted()) return id;
  showCardRequestFailure(claim);
  return undefined;
}

export const showCardRequestFailure = (claim: ClaimResult): void => showClaimFailure(claim, 'card_request_refused');
