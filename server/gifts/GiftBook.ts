import { dayNumber } from '#framework/GameDate';
import { EnErrorCode } from '#schema/apiMsg';
import type { Account, Gift } from '../accounts/Account';
import { hasArrived } from '../accounts/hasArrived';
import { nameOf } from '../accounts/nameOf';
import { invalid, Refusal } from '../Refusal';
import { nameAndLevelOf } from '../rank/requests';
import { isPaid } from '../save/applyUpload';

interface Shelf<Kind extends Gift> {
  of(account: Account): readonly Kind[];
  with(account: Account, gifts: readonly Kind[]): Account;
}

interface Players {
  find(uid: string): Account | undefined;
}

/** Records that a player keeps of each kind. */
export const MOST = 50;

/**
 * Gifts of one kind, as both sides remember them. One counts while the player's save knows of it, or may still learn of it:
 * so a lost answer costs nobody anything, and nothing is handed over twice.
 */
export class GiftBook<Kind extends Gift> {
  constructor(
    private readonly given: Shelf<Kind>,
    private readonly taken: Shelf<Kind>,
  ) {}

  givenBy(account: Account): readonly Kind[] {
    return this.given
      .of(account)
      .filter(({ claim, leftFor }) => isPaid(account, claim) && !(leftFor && isPaid(account, leftFor)));
  }

  takenBy(account: Account): readonly Kind[] {
    return this.taken.of(account).filter(({ claim }) => isPaid(account, claim));
  }

  /** Forgets for good what no answer on its way can bring back. */
  withGiven(account: Account, gifts: readonly Kind[]): Account {
    const needed = new Set(gifts.flatMap(({ claim, leftFor }) => [claim, leftFor]));
    const gone = this.given.of(account).flatMap(({ claim }) => (needed.has(claim) ? [] : [claim]));
    return this.given.with({ ...account, claimed: account.claimed.filter((claim) => !gone.includes(claim)) }, gifts);
  }

  withTaken(account: Account, gift: Kind): Account {
    return this.taken.with(account, [...this.takenBy(account), gift].slice(-MOST));
  }

  /** The gift that this player may take now. */
  open(
    account: Account,
    giver: Account | undefined,
    recordId: string,
  ): { readonly gift: Kind; readonly giver: Account } {
    if (!giver) throw giverGone(recordId);
    const gift = this.givenBy(giver).find((each) => each.recordId === recordId);
    if (!gift) throw invalid(`no gift "${recordId}"`);
    const { takenBy = account.uid } = gift;
    // The answer may have been lost: then it is still his.
    if (takenBy !== account.uid) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `${takenBy} has ${recordId}`);
    if (isPaid(account, claimOf(recordId)))
      throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${recordId} is his already`);
    if (giver.uid === account.uid) throw invalid(`${recordId} is his own gift`);
    // Until then the giver could still have it back.
    if (!hasArrived(giver, gift.claim))
      throw new Refusal(EnErrorCode.CODE_ACTIVITY_NOT_ARRIVE, `the save of the giver does not know of ${recordId} yet`);
    return { gift, giver };
  }

  /** The giver, who knows now where it has gone. */
  handedOver(giver: Account, recordId: string, takenBy: string): Account {
    const gifts = this.given.of(giver);
    return this.given.with(
      giver,
      gifts.map((each) => (each.recordId === recordId ? { ...each, takenBy } : each)),
    );
  }

  /** The newest first, each with the other player. */
  list(account: Account, isGiven: boolean, players: Players) {
    const gifts = isGiven ? this.givenBy(account) : this.takenBy(account);
    return [...gifts].reverse().map((gift) => {
      const uid = gift.takenBy ?? '';
      const other = players.find(uid);
      // A name stays when its account is gone; the level is nobody's any more.
      return { gift, uid, ...(other ? nameAndLevelOf(other) : { nickName: uid && nameOf(uid), level: 0 }) };
    });
  }
}

export const giverGone = (recordId: string): Refusal =>
  new Refusal(EnErrorCode.CODE_INVALID_USER, `the giver of ${recordId} has no account`);
export const claimOf = (recordId: string): string => `got:${recordId}`;
export const countToday = (gifts: readonly Gift[], now: number): number =>
  gifts.filter(({ time }) => dayNumber(time) === dayNumber(now)).length;
