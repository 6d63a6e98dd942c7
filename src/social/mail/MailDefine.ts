export enum MailState {
  /** Not opened yet. */
  INIT = 0,
  /** Opened, but its rewards are not claimed. */
  READ = 1,
  /** The player has nothing left to do, for example because the rewards were claimed. */
  REWARD = 2,
}

/** Preference key of the mails, to which the player's id is added. Old versions of the game did not add an id. */
export const MailDataKey = 'mail_data_key';
