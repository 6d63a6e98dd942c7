import { EnErrorCode } from '#schema/apiMsg';

/** Text key for a gift that the friend's game has not sent to the server yet. The player can claim it later. */
export const GIFT_NOT_SENT_YET = 'gift_on_its_way';

/** Returns the text key that explains why a gift was not granted. undefined if there is no text for this error code. */
export function findGiftRefusalText(code: number | undefined, isOwn = false): string | undefined {
  if (isOwn) return code === EnErrorCode.CODE_INVALID_REWARD ? 'gift_own_taken' : 'gift_own_waits';
  if (code === EnErrorCode.CODE_GOT_REWARD) return 'gift_is_yours';
  if (code === EnErrorCode.CODE_ACTIVITY_NOT_ARRIVE) return GIFT_NOT_SENT_YET;
  return code === EnErrorCode.CODE_INVALID_USER ? 'gift_giver_gone' : undefined;
}
