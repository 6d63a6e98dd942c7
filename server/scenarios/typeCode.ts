import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NcCdKeyRewardSchema, NsCdKeyRewardSchema } from '#schema/pb';

/** Redeems a gift code on the page that was opened last. Rejects if the server refuses or does not answer. */
export const typeCode = (cdKey: string): Promise<void> =>
  claimOnPage(make(NcCdKeyRewardSchema, { cdKey }), NsCdKeyRewardSchema);

export async function claimOnPage(message: Message, reply: GenMessage<Message>): Promise<void> {
  const { claimFromServer } = await import('#common/rewards/serverRewards');
  const { GetType } = await import('#data/enums/GetType');
  const claim = await claimFromServer(message, reply, GetType.None);
  if (claim.outcome === 'refused') throw new Error(EnErrorCode[claim.code]);
  if (claim.outcome === 'unanswered') throw new Error('no answer');
}
