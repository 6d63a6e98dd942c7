import type { Mail } from './Mail';

/** What the server keeps of a player's mail and friends. */
export interface SocialRecord {
  /** Those that wait to be taken. */
  readonly mails: readonly Mail[];
  /** The occasions for which the player has had a letter. */
  readonly letters: readonly string[];
  /** When the player last looked for mail, to the day. Seconds. */
  readonly lastLook: number;
  readonly takenNotices: readonly string[];
  /** Newcomers who opened the game by this player's links. */
  readonly guests: readonly string[];
  /** By whose link he came, until he counts as a guest there. */
  readonly invitedBy?: string | undefined;
}

export const noSocial: SocialRecord = { mails: [], letters: [], lastLook: 0, takenNotices: [], guests: [] };
