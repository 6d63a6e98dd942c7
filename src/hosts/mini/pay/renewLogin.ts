import { PromiseError } from '#framework/async/PromiseError';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { delayPromise } from '#framework/utils/GameUtils';
import { EnErrorCode } from '#schema/apiMsg';

const EXPIRED_LOGIN_CODES: readonly EnErrorCode[] = [
  EnErrorCode.CODE_INVALID_WX_SESSION_KEY,
  EnErrorCode.CODE_INVALID_TOKEN,
];
const LOGIN_TIMEOUT_SECONDS = 20;

/**
 * If the game server has refused a purchase because the login has expired, logs in again and returns true. Otherwise
 * returns false. Rejects if the login fails.
 */
export async function renewLogin(refusal: EnErrorCode | undefined): Promise<boolean> {
  if (refusal === undefined || !EXPIRED_LOGIN_CODES.includes(refusal)) return false;
  trackEvent('midas_pay_error', { error_code: refusal });
  const timeout = delayPromise(LOGIN_TIMEOUT_SECONDS).then(() => {
    throw PromiseError.errorWith('The login did not answer.');
  });
  await Promise.race([Entry.getController('AuthorizeViewController')?.login(), timeout]);
  return true;
}
