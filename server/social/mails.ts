import { shuffle } from '#framework/utils/lists';
import { make } from '#schema/codec';
import {
  EnMid,
  EnRewardType,
  type NcTakeEmail,
  NcTakeEmailSchema,
  NsEmailListSchema,
  NsStoreCardDataSchema,
  NsTakeEmailSchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import { withCards } from '../orders/rights';
import { type Handler, type HandlerResult, handle, type Request } from '../requests/Request';
import { withLetters } from './letters';
import { isValidAt, type Mail } from './Mail';
import { takenIdsOf } from './takenIdsOf';

export const mails: [EnMid, Handler][] = [[EnMid.MID_NC_EMAIL_LIST, listMails], handle(NcTakeEmailSchema, takeMail)];

/** Lists the valid mails. Expired mails whose rewards are in the save are removed. */
function listMails({ account, world, tables, random }: Request): HandlerResult {
  const now = world.clock.now();
  const takenIds = takenIdsOf(account, 'mailId');
  const visited = withLetters(account, world, tables);
  const expiredMails = visited.social.mails.filter((mail) => !isValidAt(now, mail) && takenIds.includes(mail.id));
  const left = expiredMails.reduce((before, mail) => withoutMail(before, mail, now), visited);
  const valid = left.social.mails.filter((mail) => isValidAt(now, mail));
  const emails = valid.map((mail) => ({ ...mail, rewards: [...mail.rewards] }));
  const parts = [make(NsEmailListSchema, { emails: shuffle(emails, random) })];
  return left === account ? { parts } : { parts, account: left };
}

/**
 * Removes a mail that the player has taken. A second call changes nothing.
 * Cards of the store are valid from now on. The game has added the other rewards itself.
 */
function takeMail({ account, body: { emailId }, world }: Request<NcTakeEmail>): HandlerResult {
  const taken = make(NsTakeEmailSchema, { emailId });
  const mail = account.social.mails.find(({ id }) => id === emailId);
  if (!mail) return { parts: [taken] };
  const closed = withoutMail(account, mail, world.clock.now());
  return { parts: [taken, ...cardsWith(mail, closed)], account: closed };
}

function withoutMail(account: Account, mail: Mail, now: number): Account {
  const { social, storeCards } = account;
  const mails = social.mails.filter((each) => each !== mail);
  return { ...account, storeCards: withCards(storeCards, mail.rewards, now), social: { ...social, mails } };
}

/** Returns the list of the player's store cards if the mail contained such a card, otherwise nothing. */
function cardsWith({ rewards }: Mail, account: Account) {
  const hasCard = rewards.some(({ type }) => type === EnRewardType.REWARD_TYPE_HOTSALE_CARD);
  return hasCard ? [make(NsStoreCardDataSchema, { list: account.storeCards })] : [];
}
