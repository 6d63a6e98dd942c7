import { dayNumber } from '#framework/GameDate';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnMid,
  type NcWxSubscribeMessage,
  NcWxSubscribeMessageSchema,
  NsWxSubscribeMessageDataSchema,
  EnWxSubscribeMessageType as Type,
  type WxSubscribeMessageReq,
} from '#schema/pb';
import { Refusal } from '../Refusal';
import { type Answer, type Handler, handle, type Request } from '../requests/Request';
import type { Reminder } from './RuntimeRecord';

export const reminders: [EnMid, Handler][] = [
  [EnMid.MID_NC_WX_SUBSCRIBE_MESSAGE_DATA, tellOfReminders],
  handle(NcWxSubscribeMessageSchema, noteReminders),
];

/** A day, of each kind: nobody likes to be called all the time. */
const MOST_SENT = 3;
/** Players agree to one message at a time; runtimes forget those of long ago. */
const MOST_AGREED = 100;
/** Times up to here are no times, but say whether there is an occasion. */
const OCCASION = 1;

const KINDS = Object.values(Type).filter((type) => typeof type === 'number' && type !== Type.WX_SUBSCRIBE_MESSAGE_NONE);

/** No line leads to the runtime's own server from here: what would have been sent meanwhile counts as sent. */
function tellOfReminders({ account, world }: Request): Answer {
  const now = world.clock.now();
  const today = dayNumber(now);
  const list = KINDS.map((messageType) => withDue(reminderOf(account.runtime.reminders, Number(messageType)), now));
  const parts = [
    make(NsWxSubscribeMessageDataSchema, {
      list: list.map(({ messageType, remainCount, sendCount, sendDay }) => ({
        messageType,
        remainCount,
        sendCount: sendDay === today ? sendCount : 0,
        sendCountMax: MOST_SENT,
      })),
    }),
  ];
  return { parts, account: { ...account, runtime: { ...account.runtime, reminders: list } } };
}

function noteReminders({ account, body: { list } }: Request<NcWxSubscribeMessage>): Answer {
  const before = account.runtime.reminders;
  const known = new Map(before.map((each) => [each.messageType, each]));
  for (const wish of list) known.set(wish.messageType, noted(reminderOf([...known.values()], wish.messageType), wish));
  return { parts: [], account: { ...account, runtime: { ...account.runtime, reminders: [...known.values()] } } };
}

function noted(reminder: Reminder, { messageType, remindTime, isWxSubscribe }: WxSubscribeMessageReq): Reminder {
  if (!KINDS.includes(messageType) || !(remindTime >= 0))
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `no reminder of the kind ${messageType} at ${remindTime}`);
  const remainCount = Math.min(MOST_AGREED, reminder.remainCount + (isWxSubscribe ? 1 : 0));
  return { ...reminder, remindTime, remainCount };
}

const reminderOf = (all: readonly Reminder[], messageType: number): Reminder =>
  all.find((each) => each.messageType === messageType) ?? {
    messageType,
    remindTime: 0,
    remainCount: 0,
    sendCount: 0,
    sendDay: 0,
  };

/** The reminder after its time, if that has come. */
function withDue(reminder: Reminder, now: number): Reminder {
  const { remindTime, remainCount } = reminder;
  if (remindTime <= OCCASION || remindTime > now || remainCount === 0) return reminder;
  const sendDay = dayNumber(remindTime);
  const sentBefore = reminder.sendDay === sendDay ? reminder.sendCount : 0;
  if (sentBefore >= MOST_SENT) return { ...reminder, remindTime: 0 };
  return { ...reminder, remindTime: 0, remainCount: remainCount - 1, sendCount: sentBefore + 1, sendDay };
}
