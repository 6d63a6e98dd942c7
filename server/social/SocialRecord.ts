import type { Mail } from './Mail';

/** The player's mails and invitations, and which announcements the player has taken. */
export interface SocialRecord {
  /** Mails that the player has not taken. */
  readonly mails: readonly Mail[];
  /** Names of the automatic letters that the player has received. */
  readonly letters: readonly string[];
  /** Start of the day on which the game last asked for the mails, as a Unix time in seconds. */
  readonly lastLook: number;
  readonly takenNotices: readonly string[];
  /** Uids of new players who came through this player's link. */
  readonly guests: readonly string[];
  /** Uid of the player who has invited this new player. Removed when the invitation was counted. */
  readonly invitedBy?: string | undefined;
}

export const noSocial: SocialRecord = { mails: [], letters: [], lastLook: 0, takenNotices: [], guests: [] };
