import { EnErrorCode } from '#schema/apiMsg';

/** True if the server could not handle the claim of a gift, for example during maintenance. The gift may still be open. */
export const isServerFault = (code: number): boolean =>
  code >= EnErrorCode.CODE_SYSTEM_ERROR && code <= EnErrorCode.CODE_NET_BUSY;

/** Returns the text key that explains why a gift was not granted. undefined if there is no text for this error code. */
export function findGiftRefusalText(code: number | undefined, isOwn = false): string | undefined {
  if (isOwn) return code === EnErrorCode.CODE_INVALID_REWARD ? 'gift_own_taken' : 'gift_own_waits';
  if (code === EnErrorCode.CODE_GOT_REWARD) return 'gift_is_yours';
  return code === EnErrorCode.CODE_INVALID_USER ? 'gift_giver_gone' : undefined;
}
