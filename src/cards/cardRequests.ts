import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { type ClaimResult, claimFromServer } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import type { GetType } from '#data/GetType';

/**
 * Asks the server for something of the collection; the spinner turns until it has answered. What it grants has reached
 * the save when the answer is here. Without a grant the player is told, and there is no answer.
 */
export async function askForCards<Reply extends Message>(
  message: Message,
  reply: GenMessage<Reply>,
  getType: GetType,
): Promise<Reply | undefined> {
  const claim = await claimFromServer(message, reply, getType);
  if (claim.outcome === 'granted') return claim.content;
  sayWhyNot(claim);
  return undefined;
}

export const sayWhyNot = (claim: ClaimResult): void => showClaimFailure(claim, 'card_request_refused');
