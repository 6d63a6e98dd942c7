import { randomBytes } from 'node:crypto';
import { dayNumber } from '#framework/GameDate';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnJigsawExchangeType as List,
  type NcGetCardExchangeRecord,
  type NcGiveCard,
  type NcReceiveCard,
  NsGetCardExchangeRecordSchema,
  NsGiveCardSchema,
  NsReceiveCardSchema,
} from '#schema/pb';
import type { Account, CardGift } from '../accounts/Account';
import { Refusal } from '../Refusal';
import { nameAndLevelOf } from '../rank/requests';
import type { Answer, Request } from '../requests/Request';
import { isPaid, withGrant } from '../save/applyUpload';
import { SaveChange } from '../save/SaveChange';
import { servedSave } from '../save/servedSave';
import type { World } from '../World';
import { Albums, type Card, comesInBoxes } from './Albums';
import { runningSeason } from './season';

/** Records that a player keeps of each kind. */
const MOST = 50;
/** Gifts of the main line belong to no event. */
const NO_EVENT = '0';

/**
 * Takes a spare card out of the album. Whoever opens the link first gets it; a gift that nobody has taken comes back
 * when newer ones need its place.
 */
export function giveCard({ account, body, tables, world }: Request<NcGiveCard>): Answer {
  const now = world.clock.now();
  const gifts = giftsOf(account);
  if (countToday(gifts, now) >= tables.packNumber('30109', 5)) {
    throw new Refusal(EnErrorCode.CODE_CARD_GIVE_COUNT_OVER, 'no more gifts today');
  }
  const change = new SaveChange(account.save.parts);
  const albums = new Albums(change, tables);
  const card = albums.card(body.cardId);
  const event = card && eventOf(card, world);
  if (!card || event === undefined || card.count < 2 || !comesInBoxes(card)) {
    throw invalid(`the card "${body.cardId}" cannot be given`);
  }
  albums.remove(card);

  const id = `${account.uid}-${randomBytes(6).toString('hex')}`;
  const gift: CardGift = { recordId: `${id}|${event}`, cardId: card.row.id, time: now, claim: `gift:${id}` };
  const leaving = gifts.length < MOST ? undefined : firstToLeave(gifts, world);
  const returned = leaving && !leaving.takenBy ? albums.card(leaving.cardId) : undefined;
  if (returned) albums.add(returned);

  const kept = gifts.map((each) => (each === leaving ? { ...each, leftFor: gift.claim } : each));
  const given = withGrant(withGifts(account, [...kept, gift]), change.changed(), gift.claim);
  return answer(
    given,
    change,
    make(NsGiveCardSchema, { recordId: gift.recordId, change: { version: given.save.version } }),
  );
}

/** Opens a friend's link. */
export function receiveCard({ account, body, tables, world, players }: Request<NcReceiveCard>): Answer {
  const { recordId } = body;
  const giver = players.find(recordId.split('-')[0] ?? '');
  const gift = giver && giftsOf(giver).find((each) => each.recordId === recordId);
  const claim = `got:${recordId}`;
  const now = world.clock.now();
  if (!giver || !gift || giver.uid === account.uid) throw invalid(`no gift "${recordId}" for this player`);
  // The answer may have been lost: then the card is still his.
  if (isPaid(account, claim) || (gift.takenBy ?? account.uid) !== account.uid) {
    throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${recordId} was taken`);
  }
  // Until then the giver could still have the card back.
  if (!giver.claimed.includes(gift.claim)) throw invalid(`the save of the giver does not know of ${recordId} yet`);
  const taken = account.cardsTaken.filter((each) => isPaid(account, each.claim));
  if (countToday(taken, now) >= tables.packNumber('30149', 10)) {
    throw new Refusal(EnErrorCode.CODE_CARD_RECEIVE_COUNT_OVER, 'no more cards from friends today');
  }

  const change = new SaveChange(account.save.parts);
  const albums = new Albums(change, tables);
  const card = albums.card(gift.cardId);
  const isOpen = card && (!card.group.isMain || albums.openMainCards().includes(card));
  if (!isOpen || eventOf(card, world) !== eventIn(gift)) throw invalid(`the card of ${recordId} has no place now`);
  albums.add(card);

  const mine: CardGift = { recordId, cardId: gift.cardId, time: now, claim, takenBy: giver.uid };
  const received = withGrant({ ...account, cardsTaken: [...taken, mine].slice(-MOST) }, change.changed(), claim);
  const handed = giver.cardGifts.map((each) => (each.recordId === recordId ? { ...each, takenBy: account.uid } : each));
  const part = make(NsReceiveCardSchema, { cardId: gift.cardId, change: { version: received.save.version } });
  return { ...answer(received, change, part), giver: { ...giver, cardGifts: handed } };
}

/** The newest first. */
export function listGifts({ account, body, players }: Request<NcGetCardExchangeRecord>): Answer {
  const isGiven = body.exchangeType === List.JIGSAW_EXCHANGE_GIVE;
  const gifts = isGiven ? giftsOf(account) : account.cardsTaken.filter((each) => isPaid(account, each.claim));
  const list = [...gifts].reverse().map(({ recordId, cardId, takenBy = '' }) => {
    const other = players.find(takenBy);
    const { nickName, level } = other ? nameAndLevelOf(other) : { nickName: '', level: 0 };
    return { recordId, cardId, uid: takenBy, nickName, level };
  });
  return { parts: [make(NsGetCardExchangeRecordSchema, { list })] };
}

/** A gift counts while the player's save knows of it, or may still learn of it; likewise one that has made way. */
const giftsOf = (account: Account): readonly CardGift[] =>
  account.cardGifts.filter(({ claim, leftFor }) => isPaid(account, claim) && !(leftFor && isPaid(account, leftFor)));

/** Forgets for good what no answer on its way can bring back. */
function withGifts(account: Account, gifts: readonly CardGift[]): Account {
  const needed = new Set(gifts.flatMap(({ claim, leftFor }) => [claim, leftFor]));
  const gone = account.cardGifts.flatMap(({ claim }) => (needed.has(claim) ? [] : [claim]));
  return { ...account, cardGifts: gifts, claimed: account.claimed.filter((claim) => !gone.includes(claim)) };
}

/** Taken ones first, then those whose season is over, then the oldest. */
function firstToLeave(gifts: readonly CardGift[], world: World): CardGift | undefined {
  const season = runningSeason(world)?.activityId;
  const isOver = (gift: CardGift) => eventIn(gift) !== NO_EVENT && eventIn(gift) !== season;
  return gifts.find(({ takenBy }) => takenBy) ?? gifts.find(isOver) ?? gifts[0];
}

/** The event that a card belongs to; nothing for one of another season. */
function eventOf({ group }: Card, world: World): string | undefined {
  if (group.isMain) return NO_EVENT;
  const season = runningSeason(world);
  return season?.activityParam === group.album ? season.activityId : undefined;
}

const eventIn = ({ recordId }: CardGift): string => recordId.split('|')[1] ?? '';
const countToday = (gifts: readonly CardGift[], now: number): number =>
  gifts.filter(({ time }) => dayNumber(time) === dayNumber(now)).length;
const answer = (account: Account, change: SaveChange, part: Answer['parts'][number]): Answer => ({
  parts: [servedSave(account, [...change.changed().keys()]), part],
  account,
});
const invalid = (reason: string): Refusal => new Refusal(EnErrorCode.CODE_INVALID_PARAM, reason);
