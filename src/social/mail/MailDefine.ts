export enum MailState {
  /** Sealed. */
  INIT = 0,
  /** Opened, its rewards not taken. */
  READ = 1,
  /** Taken; a mail without rewards is so when it has been opened. */
  REWARD = 2,
}

/** The mails that this device knows, followed by the player's id; of old games without one. */
export const MailDataKey = 'mail_data_key';
