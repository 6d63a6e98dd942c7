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
import { cardsOf, withCards } from '../orders/rights';
import { type Answer, type Handler, handle, type Request } from '../requests/Request';
import { checkArrival } from './checkArrival';
import { withLetters } from './letters';
import { isValidAt } from './Mail';

export const mails: [EnMid, Handler][] = [[EnMid.MID_NC_EMAIL_LIST, listMails], handle(NcTakeEmailSchema, takeMail)];

function listMails({ account, world, tables }: Request): Answer {
  const visited = withLetters(account, world, tables);
  const valid = visited.social.mails.filter((mail) => isValidAt(world.clock.now(), mail));
  const emails = valid.map((mail) => ({ ...mail, rewards: [...mail.rewards] }));
  const parts = [make(NsEmailListSchema, { emails })];
  return visited === account ? { parts } : { parts, account: visited };
}

/** Closes a mail; closing it twice is fine. Cards of the store begin here, all else the game has taken itself. */
function takeMail({ account, body: { emailId }, world }: Request<NcTakeEmail>): Answer {
  const taken = make(NsTakeEmailSchema, { emailId });
  const { social } = account;
  const mail = social.mails.find(({ id }) => id === emailId);
  if (!mail) return { parts: [taken] };
  if (mail.rewards.length > 0) checkArrival(account, 'mailId', emailId);
  const storeCards = withCards(account.storeCards, mail.rewards, world.clock.now());
  const closed = { ...account, storeCards, social: { ...social, mails: social.mails.filter((each) => each !== mail) } };
  const hasCard = mail.rewards.some(({ type }) => type === EnRewardType.REWARD_TYPE_HOTSALE_CARD);
  const cards = hasCard ? [make(NsStoreCardDataSchema, { list: cardsOf(closed) })] : [];
  return { parts: [taken, ...cards], account: closed };
}
