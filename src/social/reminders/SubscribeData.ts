import { REMINDERS, type ReminderKind } from './kinds';

/** State of one kind of reminder: how many messages the server may send, and when. */
export class SubscribeData {
  /** True if the player has agreed to one more message. */
  isWxSubscribed = false;
  /** Unix time in seconds. 1 for an event whose time only the server knows, 0 for no reminder. */
  remindTime = 0;
  sendCount = 0;
  sendMax = 0;

  constructor(readonly subscribeType: ReminderKind) {}

  get subscribeMsgType(): number {
    return REMINDERS[this.subscribeType];
  }

  /** True if the server may send more messages. */
  get hasQuota(): boolean {
    return this.sendMax > this.sendCount;
  }
}
