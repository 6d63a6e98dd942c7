import { REMINDERS, type ReminderKind } from './kinds';

/** State of one kind of reminder: how many messages the server may send, and when. */
export class SubscribeData {
  /** If this is true in a report to the server, the server may send one more message of this kind. */
  isWxSubscribed = false;
  /** Unix time in seconds at which the message is due. 0 for no reminder, 1 if only the server knows the time. */
  remindTime = 0;
  sendCount = 0;
  sendMax = 0;

  constructor(readonly subscribeType: ReminderKind) {}

  get subscribeMsgType(): number {
    return REMINDERS[this.subscribeType];
  }

  /** True if the day's limit for messages of this kind is not reached yet. */
  get hasQuota(): boolean {
    return this.sendMax > this.sendCount;
  }
}
