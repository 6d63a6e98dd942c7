import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { PromiseError } from '#framework/async/PromiseError';
import { Logger } from '#framework/host/Logger';
import { requestGrant } from '#net/askServer';
import { EnErrorCode } from '#schema/apiMsg';

/**
 * Content of a response, or the code of a refusal. With CODE_SUCCESS, the request was granted, even if `content` is
 * missing.
 */
export interface MatchResponse<Reply extends Message> {
  readonly code: EnErrorCode;
  readonly content?: Reply;
}

/**
 * Sends a request for a match. Resolves to the code of a refusal instead of rejecting, and to undefined if there is no
 * response.
 */
export async function requestMatch<Reply extends Message>(
  request: Message,
  responseSchema?: GenMessage<Reply>,
): Promise<MatchResponse<Reply> | undefined> {
  try {
    const response = await requestGrant(request);
    const part = responseSchema && response.takeResponsePart(responseSchema);
    return { code: part?.code ?? EnErrorCode.CODE_SUCCESS, ...(part?.isSuccess && { content: part.content }) };
  } catch (error) {
    Logger.info(`The server did not grant ${request.$typeName}.`, error);
    const { code } = PromiseError.from(error);
    return code ? { code } : undefined;
  }
}
