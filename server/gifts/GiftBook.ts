import { dayNumber } from '#framework/time/GameDate';
import { EnErrorCode } from '#schema/apiMsg';
import type { Account, Gift } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { nameOf } from '../accounts/nameOf';
import { invalid, Refusal } from '../Refusal';
import { nameAndLevelOf } from '../rank/requests';
import { claimOf } from './claimOf';

interface GiftList<Kind extends Gift> {
  of(account: Account): readonly Kind[];
  with(account: Account, gifts: readonly Kind[]): Account;
}

interface Players {
  find(uid: string): Account | undefined;
}

/** A list with this many gifts is full. */
export const MAX_GIFTS = 50;

/** Reads and changes the players' lists of given and received gifts of one kind, such as cards. */
export class GiftBook<Kind extends Gift> {
  constructor(
    readonly given: GiftList<Kind>,
    readonly taken: GiftList<Kind>,
  ) {}

  withTaken(account: Account, gift: Kind): Account {
    return this.taken.with(account, [...this.taken.of(account), gift].slice(-MAX_GIFTS));
  }

  /**
   * Returns the gift and its giver. Throws if the gift is not open for this player, for example because another player
   * has taken it.
   */
  findOpenGift(
    account: Account,
    giver: Account | undefined,
    recordId: string,
  ): { readonly gift: Kind; readonly giver: Account } {
    if (!giver) throw giverDeleted(recordId);
    const gift = this.given.of(giver).find((each) => each.recordId === recordId);
    if (!gift) throw invalid(`unknown gift "${recordId}"`);
    const { takenBy = account.uid } = gift;
    // The player who has taken a gift may try again, because the first response may have been lost.
    if (takenBy !== account.uid)
      throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `player ${takenBy} has taken gift ${recordId}`);
    if (isGranted(account, claimOf(recordId)))
      throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `the player has gift ${recordId} already`);
    if (giver.uid === account.uid) throw invalid(`gift ${recordId} is from the player`);
    return { gift, giver };
  }

  /** Returns the giver's account, with the receiver noted in the gift. */
  withReceiver(giver: Account, recordId: string, takenBy: string): Account {
    const gifts = this.given.of(giver);
    return this.given.with(
      giver,
      gifts.map((each) => (each.recordId === recordId ? { ...each, takenBy } : each)),
    );
  }

  /**
   * Given or received gifts, the newest first, each with the uid, name and level of the other player. The uid is empty
   * if no player has taken the gift.
   */
  list(account: Account, isGiven: boolean, players: Players) {
    const gifts = (isGiven ? this.given : this.taken).of(account);
    return [...gifts].reverse().map((gift) => {
      const uid = gift.takenBy ?? '';
      const other = players.find(uid);
      // If the other account was deleted, the name can still be computed from the uid, but the level is unknown.
      return { gift, uid, ...(other ? nameAndLevelOf(other) : { nickName: uid && nameOf(uid), level: 0 }) };
    });
  }
}

export const giverDeleted = (recordId: string): Refusal =>
  new Refusal(EnErrorCode.CODE_INVALID_USER, `the account of the player who gave ${recordId} was deleted`);
export const countToday = (gifts: readonly Gift[], now: number): number =>
  gifts.filter(({ time }) => dayNumber(time) === dayNumber(now)).length;
