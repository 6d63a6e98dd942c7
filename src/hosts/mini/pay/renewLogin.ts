import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/GameUtils';
import { PromiseError } from '#framework/PromiseError';
import { trackEvent } from '#framework/trackEvent';
import { EnErrorCode } from '#schema/apiMsg';

const STALE: readonly EnErrorCode[] = [EnErrorCode.CODE_INVALID_WX_SESSION_KEY, EnErrorCode.CODE_INVALID_TOKEN];
/** Seconds. */
const PATIENCE = 20;

/**
 * Logs in again when an order was refused because the channel's login has become too old. False: there was another
 * reason. Rejects when there is no new login.
 */
export async function renewLogin(refusal: EnErrorCode | undefined): Promise<boolean> {
  if (refusal === undefined || !STALE.includes(refusal)) return false;
  trackEvent('midas_pay_error', { error_code: refusal });
  const tooLate = delayPromise(PATIENCE).then(() => {
    throw PromiseError.errorWith('The login did not answer.');
  });
  await Promise.race([Entry.getController('AuthorizeViewController')?.login(), tooLate]);
  return true;
}
