import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { type ClaimResult, claimFromServer } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import type { GetType } from '#data/enums/GetType';

/**
 * Sends a request of the card albums. Resolves with the response when the rewards are in the save.
 * If the request fails, shows a message and resolves with undefined.
 */
export async function sendCardRequest<Reply extends Message>(
  message: Message,
  reply: GenMessage<Reply>,
  getType: GetType,
): Promise<Reply | undefined> {
  const claim = await claimFromServer(message, reply, getType);
  if (claim.outcome === 'granted') return claim.content;
  showCardRequestFailure(claim);
  return undefined;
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
