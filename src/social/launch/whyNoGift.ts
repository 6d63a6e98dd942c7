import { EnErrorCode } from '#schema/apiMsg';

/** What is true of a friend's gift that the server did not hand over; nothing where somebody else may have it. */
export function whyNoGift(code: number | undefined, isOwn = false): string | undefined {
  if (isOwn) return code === EnErrorCode.CODE_INVALID_REWARD ? 'gift_own_taken' : 'gift_own_waits';
  if (code === EnErrorCode.CODE_GOT_REWARD) return 'gift_is_yours';
  return code === EnErrorCode.CODE_INVALID_USER ? 'gift_giver_gone' : undefined;
}
