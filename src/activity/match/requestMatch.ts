import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { Logger } from '#framework/Logger';
import { PromiseError } from '#framework/PromiseError';
import { requestGrant } from '#net/askServer';
import { EnErrorCode } from '#schema/apiMsg';

/** The content of an answer, or the code of a refusal; CODE_SUCCESS is an answer without content. */
export interface MatchResponse<Reply extends Message> {
  readonly code: EnErrorCode;
  readonly content?: Reply;
}

/** For matches, which go on by the code of a refusal. Never rejects; nothing when no answer came. */
export async function requestMatch<Reply extends Message>(
  question: Message,
  reply?: GenMessage<Reply>,
): Promise<MatchResponse<Reply> | undefined> {
  try {
    const response = await requestGrant(question);
    const part = reply && response.takeResponsePart(reply);
    return { code: part?.code ?? EnErrorCode.CODE_SUCCESS, ...(part?.isSuccess && { content: part.content }) };
  } catch (error) {
    Logger.info(`${question.$typeName} was not granted.`, error);
    const { code } = PromiseError.from(error);
    return code ? { code } : undefined;
  }
}
