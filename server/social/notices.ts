/*
 * Answers the two requests about announcements: listing them and taking one. The announcements
 * belong to the world and are the same for all players, while the account stores only the ids of
 * those taken. Taking one adds its id, and the next list derives the state from it.
 */
import { make } from '#schema/codec';
import {
  EnMid,
  EnNoticeType,
  type NcTakeNotice,
  NcTakeNoticeSchema,
  NsNewNoticeSchema,
  NsTakeNoticeSchema,
  EnNoticeState as State,
} from '#schema/pb';
import { type Handler, type HandlerResult, handle, type Request } from '../requests/Request';
import { goodsOf } from './Mail';

export const notices: [EnMid, Handler][] = [
  [EnMid.MID_NC_NEW_NOTICE, listNotices],
  handle(NcTakeNoticeSchema, takeNotice),
];

function listNotices({ account, world, tables, random }: Request): HandlerResult {
  const { takenNotices } = account.social;
  const shown = world.notices.filter(({ noticeType }) => noticeType === EnNoticeType.NOTICE_NORMAL);
  // Copies each announcement, then replaces its rewards and state for this player. The world's own
  // objects stay unchanged.
  const records = shown.map((notice) => ({
    ...notice,
    rewards: goodsOf(notice.rewards, tables, random),
    state: takenNotices.includes(notice.id) ? State.N_STATE_REWARDED : State.N_STATE_NONE,
  }));
  return { parts: [make(NsNewNoticeSchema, { notices: records })] };
}

/** Marks an announcement as taken. The game has added its rewards itself. */
function takeNotice({ account, body: { noticeId }, world }: Request<NcTakeNotice>): HandlerResult {
  const parts = [make(NsTakeNoticeSchema, { noticeId })];
  const { social } = account;
  const notice = world.notices.find(({ id }) => id === noticeId);
  // An unknown or already taken id gets the same response but no new account, so repeating the
  // request stores no id twice.
  if (!notice || social.takenNotices.includes(noticeId)) return { parts };
  return { parts, account: { ...account, social: { ...social, takenNotices: [...social.takenNotices, noticeId] } } };
}
