import { EnErrorCode } from '#schema/apiMsg';

/** The giver's line is bad: it comes as soon as his game has told the server. */
export const ON_ITS_WAY = 'gift_on_its_way';

/** What is true of a friend's gift that the server did not hand over; nothing where somebody else may have it. */
export function whyNoGift(code: number | undefined, isOwn = false): string | undefined {
  if (isOwn) return code === EnErrorCode.CODE_INVALID_REWARD ? 'gift_own_taken' : 'gift_own_waits';
  if (code === EnErrorCode.CODE_GOT_REWARD) return 'gift_is_yours';
  if (code === EnErrorCode.CODE_ACTIVITY_NOT_ARRIVE) return ON_ITS_WAY;
  return code === EnErrorCode.CODE_INVALID_USER ? 'gift_giver_gone' : undefined;
}
