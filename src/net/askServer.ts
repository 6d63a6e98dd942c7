import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { Logger } from '#framework/Logger';
import { PromiseError, UNKONWN_ERROR_CODE } from '#framework/PromiseError';
import { retryUntilLoaded } from '#framework/retryUntilLoaded';
import { idOfMessage } from '#schema/messages';
import { EnMid } from '#schema/pb';
import { NetworkManager } from './NetworkManager';
import type { NetworkResponse } from './NetworkResponse';

/** A message, or the id of a question that says nothing more. */
export type ServerRequest = Message | EnMid;

/** What the server answers to a question that needs no save along. Rejects as `requestGrant` does. */
export async function askServer<Reply extends Message>(
  question: ServerRequest,
  reply: GenMessage<Reply>,
): Promise<Reply> {
  const part = (await requestGrant(question)).takeResponsePart(reply);
  if (!part?.isSuccess) throw PromiseError.errorWith(`The answer holds no ${reply.typeName}.`, part?.code);
  return part.content;
}

/** The server's "yes", with all that came along. Rejects with the code of a refusal; without an answer there is none. */
export async function requestGrant(question: ServerRequest): Promise<NetworkResponse> {
  const [id, message] = typeof question === 'number' ? [question] : [idOfMessage(question), question];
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

/** Asks until the server has answered, or nobody wants to know any more. A refusal is an answer, and gives nothing. */
export function retryUntilAnswered<T>(
  what: string,
  ask: () => Promise<T>,
  isWanted = () => true,
): Promise<T | undefined> {
  const answered = () =>
    ask().catch((error: unknown) => {
      if (PromiseError.from(error).code === UNKONWN_ERROR_CODE) throw error;
      Logger.warn(`${what} cannot be had.`, error);
      return undefined;
    });
  return retryUntilLoaded(what, answered, isWanted);
}
