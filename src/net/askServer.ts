import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { PromiseError, UNKONWN_ERROR_CODE } from '#framework/async/PromiseError';
import { Logger } from '#framework/host/Logger';
import { EnErrorCode } from '#schema/apiMsg';
import { idOfMessage } from '#schema/messages';
import { EnMid } from '#schema/pb';
import { NetworkManager } from './NetworkManager';
import type { NetworkResponse } from './NetworkResponse';

/** A message, or the id of a request without content. */
export type ServerRequest = Message | EnMid;

/**
 * Sends a request without the save and resolves with the response message. A response without this message counts as a
 * refusal, because the server answers like this if it does not have the feature.
 */
export async function askServer<Reply extends Message>(
  serverRequest: ServerRequest,
  reply: GenMessage<Reply>,
): Promise<Reply> {
  const part = (await requestGrant(serverRequest)).takeResponsePart(reply);
  if (!part?.isSuccess)
    throw PromiseError.errorWith(`The response contains no ${reply.typeName}.`, part?.code ?? EnErrorCode.CODE_FAIL);
  return part.content;
}

/**
 * Sends a request and resolves with the whole response if the server grants it. Else rejects with a `PromiseError`: its
 * `code` is the server's error code, or 0 if there is none.
 */
export async function requestGrant(serverRequest: ServerRequest): Promise<NetworkResponse> {
  const [id, message] =
    typeof serverRequest === 'number' ? [serverRequest] : [idOfMessage(serverRequest), serverRequest];
  const request = NetworkManager.session.POST(id, message);
  let cause: unknown;
  try {
    const { response } = await request.sendAsync();
    if (response) return response;
  } catch (error) {
    cause = error;
  }
  const refusal = PromiseError.errorWith(`The server has not granted ${EnMid[id]}.`, request.response?.errorCode);
  refusal.cause = cause;
  throw refusal;
}

/**
 * Repeats `request` until the server responds or `isWanted` returns false. Resolves with undefined if the server
 * refuses.
 */
export function retryUntilAnswered<T>(
  description: string,
  request: () => Promise<T>,
  isWanted = () => true,
): Promise<T | undefined> {
  const requestOnce = () =>
    request().catch((error: unknown) => {
      if (PromiseError.from(error).code === UNKONWN_ERROR_CODE) throw error;
      Logger.warn(`${description}: the request has failed.`, error);
      return undefined;
    });
  return retryUntilLoaded(description, requestOnce, isWanted);
}
