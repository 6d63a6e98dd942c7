import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { Logger } from '#framework/Logger';
import { NetworkManager } from '#net/NetworkManager';
import type { EnErrorCode } from '#schema/apiMsg';
import { idOfMessage } from '#schema/messages';

/** The content of an answer, or the code of a refusal; CODE_SUCCESS is an answer without content. */
export interface Answer<Reply extends Message> {
  readonly code: EnErrorCode;
  readonly content?: Reply;
}

/** A question without the save. Never rejects; nothing when no answer came. */
export async function ask<Reply extends Message>(
  question: Message,
  reply?: GenMessage<Reply>,
): Promise<Answer<Reply> | undefined> {
  const request = NetworkManager.session.POST(idOfMessage(question), question);
  await request.sendAsync().catch((error: unknown) => Logger.info(`${question.$typeName} was not granted.`, error));
  const { response } = request;
  const part = reply && response?.takeResponsePart(reply);
  return response && { code: part?.code ?? response.errorCode, ...(part?.isSuccess && { content: part.content }) };
}
