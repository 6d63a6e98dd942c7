import type { NcDiversionMessage } from '#schema/pb';
import { NcDiversionMessageSchema } from '#schema/pb';
import { type HandlerResult, handle, type Request } from '../requests/Request';
import { letterOf } from '../social/letters';
import { withMail } from '../social/Mail';

export const referrals = [handle(NcDiversionMessageSchema, sendLetter)];

const DAY = 86_400;
const LETTER = 'referred';

/**
 * Sends one letter to a new player who came from another app. Players with an id in that app (`diversionUid`) get none.
 */
function sendLetter({ account, body, world, tables }: Request<NcDiversionMessage>): HandlerResult {
  const now = world.clock.now();
  const { social } = account;
  const isNewcomer = now - account.created < DAY && !body.diversionUid && body.diversionAppId !== '';
  if (!isNewcomer || social.letters.includes(LETTER)) return { parts: [] };
  const greeted = withMail(account, letterOf(LETTER, now, tables));
  return {
    parts: [],
    account: { ...greeted, social: { ...greeted.social, letters: [...social.letters, LETTER] } },
  };
}
