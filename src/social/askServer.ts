import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { takeStoreCards } from '#common/pay/takeStoreCards';
import { PromiseError } from '#framework/PromiseError';
import { NetworkManager } from '#net/NetworkManager';
import type { EnMid } from '#schema/pb';

/** The wanted part of an answer. Rejects when the request was refused, and when no answer came. */
export async function askServer<Reply extends Message>(
  id: EnMid,
  reply: GenMessage<Reply>,
  message?: Message,
): Promise<Reply> {
  const { response } = await NetworkManager.session.POST(id, message).sendAsync();
  takeStoreCards(response);
  const part = response?.takeResponsePart(reply);
  if (!part?.isSuccess) throw PromiseError.errorWith(`The answer holds no ${reply.typeName}.`, part?.code);
  return part.content;
}
