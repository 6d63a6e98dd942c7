import { dayNumber } from '#framework/time/GameDate';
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
import { type Handler, type HandlerResult, handle, type Request } from '../requests/Request';
import type { Reminder } from './RuntimeRecord';

export const reminders: [EnMid, Handler][] = [
  [EnMid.MID_NC_WX_SUBSCRIBE_MESSAGE_DATA, listReminders],
  handle(NcWxSubscribeMessageSchema, storeReminders),
];

/** Largest number of reminders of one type that a player can get in a day. */
const MAX_SENT_PER_DAY = 3;
/** Largest number of reminders of one type to which a player can agree in advance. */
const MAX_AGREED = 100;
/** Largest value of `remindTime` that is not a time. 0 and 1 have special meanings, see `Reminder`. */
const LAST_SPECIAL_TIME = 1;

const KINDS = Object.values(Type).filter((type) => typeof type === 'number' && type !== Type.WX_SUBSCRIBE_MESSAGE_NONE);

/** Returns the player's reminders. This server cannot send reminders. It only counts those that it would have sent. */
function listReminders({ account, world }: Request): HandlerResult {
  const now = world.clock.now();
  const today = dayNumber(now);
  const list = KINDS.map((messageType) =>
    withSentMessage(reminderOf(account.runtime.reminders, Number(messageType)), now),
  );
  const parts = [
    make(NsWxSubscribeMessageDataSchema, {
      list: list.map(({ messageType, remainCount, sendCount, sendDay }) => ({
        messageType,
        remainCount,
        sendCount: sendDay === today ? sendCount : 0,
        sendCountMax: MAX_SENT_PER_DAY,
      })),
    }),
  ];
  return { parts, account: { ...account, runtime: { ...account.runtime, reminders: list } } };
}

function storeReminders({ account, body: { list } }: Request<NcWxSubscribeMessage>): HandlerResult {
  const before = account.runtime.reminders;
  const known = new Map(before.map((each) => [each.messageType, each]));
  for (const request of list)
    known.set(request.messageType, withRequest(reminderOf([...known.values()], request.messageType), request));
  return { parts: [], account: { ...account, runtime: { ...account.runtime, reminders: [...known.values()] } } };
}

function withRequest(reminder: Reminder, { messageType, remindTime, isWxSubscribe }: WxSubscribeMessageReq): Reminder {
  if (!KINDS.includes(messageType) || !(remindTime >= 0))
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `invalid reminder of type ${messageType} at ${remindTime}`);
  const remainCount = Math.min(MAX_AGREED, reminder.remainCount + (isWxSubscribe ? 1 : 0));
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

/** Counts the reminder as sent if it is due, the player has agreed to it, and the daily limit allows it. */
function withSentMessage(reminder: Reminder, now: number): Reminder {
  const { remindTime, remainCount } = reminder;
  if (remindTime <= LAST_SPECIAL_TIME || remindTime > now || remainCount === 0) return reminder;
  const sendDay = dayNumber(remindTime);
  const sentBefore = reminder.sendDay === sendDay ? reminder.sendCount : 0;
  if (sentBefore >= MAX_SENT_PER_DAY) return { ...reminder, remindTime: 0 };
  return { ...reminder, remindTime: 0, remainCount: remainCount - 1, sendCount: sentBefore + 1, sendDay };
}
