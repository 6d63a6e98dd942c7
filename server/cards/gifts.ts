import { randomBytes } from 'node:crypto';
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
import type { CardGift } from '../accounts/Account';
import { claimOf } from '../gifts/claimOf';
import { countToday, GiftBook, MAX_GIFTS } from '../gifts/GiftBook';
import { invalid, Refusal } from '../Refusal';
import type { HandlerResult, Request } from '../requests/Request';
import { SaveChange } from '../save/SaveChange';
import type { World } from '../World';
import { Albums, type Card, isInBoxes } from './Albums';
import { grantChange } from './claims';
import { runningSeason } from './season';

/** Used instead of an event id in gifts of cards from the main album. */
const NO_EVENT = '0';

const giftBook = new GiftBook<CardGift>(
  { of: ({ cardGifts }) => cardGifts, with: (account, cardGifts) => ({ ...account, cardGifts }) },
  { of: ({ cardsTaken }) => cardsTaken, with: (account, cardsTaken) => ({ ...account, cardsTaken }) },
);

/**
 * Removes a spare card from the album. Another player can get the card through a link that contains the returned id.
 * If the list of gifts is full, the new gift replaces an older one. If no player has taken the older card, it returns
 * to the album.
 */
export function giveCard({ account, body, tables, world }: Request<NcGiveCard>): HandlerResult {
  const now = world.clock.now();
  const gifts = giftBook.given.of(account);
  if (countToday(gifts, now) >= tables.packNumber('cardGiftsADay')) {
    throw new Refusal(EnErrorCode.CODE_CARD_GIVE_COUNT_OVER, 'no more gifts today');
  }
  const change = new SaveChange(account.save.parts);
  const albums = new Albums(change, tables);
  const card = albums.card(body.cardId);
  const event = card && eventOf(card, world);
  if (!card || event === undefined || card.count < 2 || !isInBoxes(card)) {
    throw invalid(`the card "${body.cardId}" cannot be given`);
  }
  albums.remove(card);

  const recordId = `${account.uid}-${randomBytes(6).toString('hex')}|${event}`;
  const gift: CardGift = { recordId, cardId: card.row.id, time: now };
  const removed = gifts.length < MAX_GIFTS ? undefined : firstToRemove(gifts, world);
  const returned = removed && !removed.takenBy ? albums.card(removed.cardId) : undefined;
  if (returned) albums.add(returned);

  const kept = gifts.filter((each) => each !== removed);
  const part = make(NsGiveCardSchema, { recordId: gift.recordId });
  return grantChange(giftBook.given.with(account, [...kept, gift]), change, part);
}

/** Adds the card of a friend's link to the album. */
export function receiveCard({ account, body, tables, world, players }: Request<NcReceiveCard>): HandlerResult {
  const { recordId } = body;
  const { gift, giver } = giftBook.findOpenGift(account, players.find(recordId.split('-')[0] ?? ''), recordId);
  const now = world.clock.now();
  if (countToday(giftBook.taken.of(account), now) >= tables.packNumber('cardsTakenADay')) {
    throw new Refusal(EnErrorCode.CODE_CARD_RECEIVE_COUNT_OVER, 'no more cards from friends today');
  }

  const change = new SaveChange(account.save.parts);
  const albums = new Albums(change, tables);
  const card = albums.card(gift.cardId);
  const isOpen = card && (!card.group.isMain || albums.openMainCards().includes(card));
  if (!isOpen || eventOf(card, world) !== eventIn(gift)) throw invalid(`the card of ${recordId} has no place now`);
  albums.add(card);

  const receivedGift: CardGift = { recordId, cardId: gift.cardId, time: now, takenBy: giver.uid };
  const part = make(NsReceiveCardSchema, { cardId: gift.cardId });
  return {
    ...grantChange(giftBook.withTaken(account, receivedGift), change, part, claimOf(recordId)),
    giver: giftBook.withReceiver(giver, recordId, account.uid),
  };
}

export function listGifts({ account, body, players }: Request<NcGetCardExchangeRecord>): HandlerResult {
  const gifts = giftBook.list(account, body.exchangeType === List.JIGSAW_EXCHANGE_GIVE, players);
  const list = gifts.map(({ gift: { recordId, cardId }, ...other }) => ({ recordId, cardId, ...other }));
  return { parts: [make(NsGetCardExchangeRecordSchema, { list })] };
}

/**
 * Returns the gift to remove from a full list: if possible a gift that was taken, otherwise one of a past season,
 * otherwise the oldest.
 */
function firstToRemove(gifts: readonly CardGift[], world: World): CardGift | undefined {
  const season = runningSeason(world)?.activityId;
  const isOver = (gift: CardGift) => eventIn(gift) !== NO_EVENT && eventIn(gift) !== season;
  return gifts.find(({ takenBy }) => takenBy) ?? gifts.find(isOver) ?? gifts[0];
}

/**
 * Id of the event run to which a card belongs. `NO_EVENT` for cards of the main album, undefined if the card's season
 * is not running.
 */
function eventOf({ group }: Card, world: World): string | undefined {
  if (group.isMain) return NO_EVENT;
  const season = runningSeason(world);
  return season?.activityParam === group.album ? season.activityId : undefined;
}

const eventIn = ({ recordId }: CardGift): string => recordId.split('|')[1] ?? '';
