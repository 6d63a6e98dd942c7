import { REMINDERS, type ReminderKind } from './kinds';

/** One kind of reminder in this run: what the server may still send, and when it shall. */
export class SubscribeData {
  /** The player has just agreed to one more message. */
  isWxSubscribed = false;
  /** Seconds; 1 for an occasion that the server knows, 0 for no reminder. */
  remindTime = 0;
  sendCount = 0;
  sendMax = 0;

  constructor(readonly subscribeType: ReminderKind) {}

  get subscribeMsgType(): number {
    return REMINDERS[this.subscribeType];
  }

  /** The server sends only so many a day. */
  get hasQuota(): boolean {
    return this.sendMax > this.sendCount;
  }
}
