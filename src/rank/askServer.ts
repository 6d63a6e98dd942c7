import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { PromiseError } from '#framework/PromiseError';
import { NetworkManager } from '#net/NetworkManager';
import { idOfMessage } from '#schema/messages';
import { EnMid } from '#schema/pb';

/** Asks about rankings, without the save; rejects when the server refuses or does not answer. */
export async function askServer<Reply extends Message>(question: Message, reply: GenMessage<Reply>): Promise<Reply> {
  const id = idOfMessage(question);
  const { response } = await NetworkManager.session.POST(id, question).sendAsync();
  const part = response?.takeResponsePart(reply);
  if (!part?.isSuccess) throw PromiseError.errorWith(`The server has not answered ${EnMid[id]}.`, part?.code);
  return part.content;
}
