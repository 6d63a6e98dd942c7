export enum MailState {
  /** Not opened yet. */
  INIT = 0,
  /** Opened, but its rewards are not claimed. */
  READ = 1,
  /** Done, for example because the rewards were claimed. */
  REWARD = 2,
}

/** Key of the stored mails, followed by the player's id. Old versions of the game used it without an id. */
export const MailDataKey = 'mail_data_key';
