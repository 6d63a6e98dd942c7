import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import type { GetType } from '#data/enums/GetType';
import { make } from '#schema/codec';
import { type ClaimResult, claimFromServer, isInSave } from './serverRewards';

/**
 * Like `claimFromServer`, for a reward that the game can show without the response. If the server has granted the claim
 * and only the response was lost, the result is 'granted', with `knownContent` instead of the response.
 */
export async function claimKnownReward<Reply extends Message>(
  message: Message,
  reply: GenMessage<Reply>,
  getType: GetType,
  knownContent: Reply = make(reply),
): Promise<ClaimResult<Reply>> {
  const claim = await claimFromServer(message, reply, getType);
  return isInSave(claim) ? { outcome: 'granted', content: knownContent } : claim;
}
