import { expect, vi } from 'vitest';
import { EnErrorCode } from '#schema/apiMsg';
import type { EnMid } from '#schema/pb';
import { Refusal } from '../Refusal';
import type { HandlerAdapter } from '../RequestProcessor';
import { handlers } from '../requests/handlers';
import type { Handler } from '../requests/Request';

const getOriginal = handlers.get.bind(handlers);

/** Replaces the server's handler for one type of request. Only one type can be changed in a test. */
export function changeHandler(mid: EnMid, change: HandlerAdapter): void {
  const handler = change(handlers.get(mid) ?? expect.fail('no handler'), mid);
  vi.spyOn(handlers, 'get').mockImplementation((id) => (id === mid ? handler : getOriginal(id)));
}

/** Handles only the first request. Refuses all others, because the reward was granted before. */
export function answerOnce(handler: Handler): Handler {
  let isAnswered = false;
  return (request) => {
    if (isAnswered) throw new Refusal(EnErrorCode.CODE_GOT_REWARD, 'the second request');
    isAnswered = true;
    return handler(request);
  };
}

/** Adds rewards only to the amounts in the response, not to the save on the server. */
export const grantInResponse =
  (handler: Handler): Handler =>
  (request) => {
    const result = handler(request);
    return { ...result, ...(result.account && { account: { ...result.account, save: request.account.save } }) };
  };
