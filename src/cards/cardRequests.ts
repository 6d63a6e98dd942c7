import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { type ClaimResult, claimFromServer, isInSave } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import type { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { EnErrorCode } from '#schema/apiMsg';
import type {} from './UserCardDataModel';

const cardsOf = () => [...(PlayerManager.instance?.userData.cardData?.cardDataMap.values() ?? [])];

/** Returns a function that finds the card of which the player has received a copy since this call. */
export function watchNewCard(): () => string | undefined {
  const before = new Map(cardsOf().map(({ id, count }) => [id, count]));
  return () => cardsOf().find(({ id, count }) => count > (before.get(id) ?? 0))?.id;
}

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
  const findNewCard = watchNewCard();
  const claim = await claimFromServer(message, reply, getType);
  if (claim.outcome === 'granted') return idIn(claim.content);
  const drawn = findNewCard();
  if (!drawn) showCardRequestFailure(claim);
  return drawn;
}

/** A card, a group or a season whose reward can be claimed once. */
interface AlbumReward<Reply extends Message> {
  readonly id: string;
  idIn(reply: Reply): string | undefined;
  mark(): void;
}

/**
 * Claims a reward of an album, and marks it as claimed if the server grants it or has granted it before. Resolves with
 * its id. Otherwise shows a message and resolves with undefined.
 */
export async function claimAlbumReward<Reply extends Message>(
  message: Message,
  reply: GenMessage<Reply>,
  getType: GetType,
  reward: AlbumReward<Reply>,
): Promise<string | undefined> {
  const claim = await claimFromServer(message, reply, getType, [EnErrorCode.CODE_GOT_REWARD]);
  if (!isGranted(claim, reward)) {
    showCardRequestFailure(claim);
    return undefined;
  }
  reward.mark();
  PlayerManager.sync();
  return reward.id;
}

function isGranted<Reply extends Message>(claim: ClaimResult<Reply>, reward: AlbumReward<Reply>): boolean {
  if (claim.outcome === 'granted') return reward.idIn(claim.content) === reward.id;
  if (claim.outcome === 'refused') return claim.code === EnErrorCode.CODE_GOT_REWARD;
  return isInSave(claim);
}

const showCardRequestFailure = (claim: ClaimResult): void => showClaimFailure(claim, 'card_request_refused');
