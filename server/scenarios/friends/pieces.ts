/*
 * Gives a player five jigsaw pieces of one kind, and lets each deal either take a piece that the
 * other player offers or give one away. A piece that is on its way counts for its giver until
 * someone has received it, so the players' sum stays the same.
 */
import { make } from '#schema/codec';
import { EnMid, JigsawBlockSchema } from '#schema/pb';
import type { Friend } from './Friend';
import type { TradedGoods } from './TradedGoods';
import { untakenGifts } from './untakenGifts';

const POINT = 4;
const EACH = 5;

const piecesOf = ({ rules }: Friend) => rules.jigsaw.record?.blocks ?? [];

/** Jigsaw pieces: players give them to each other through links. */
export const pieces: TradedGoods = {
  grants: [EnMid.MID_NC_GIVE_JIGSAW, EnMid.MID_NC_RECEIVE_JIGSAW],
  begin: (friend) => void piecesOf(friend).push(make(JigsawBlockSchema, { point: POINT, value: EACH })),
  async deal(friend, other, roll) {
    const [gift] = untakenGifts(other, other.account.jigsawGifts, friend);
    // Takes a waiting gift in two of three cases; otherwise gives, provided that a piece is left.
    if (gift && roll(3)) await friend.rules.jigsaw.gifts.receive(gift.recordId);
    else if (piecesOf(friend).some(({ value = 0 }) => value > 0)) await friend.rules.jigsaw.gifts.give(POINT);
  },
  // Starts from the untaken gifts: after giving one of 5 pieces, 4 + 1 is still 5.
  countGoods: (friend) => ({
    pieces: piecesOf(friend).reduce(
      (sum, { value = 0 }) => sum + value,
      untakenGifts(friend, friend.account.jigsawGifts).length,
    ),
  }),
};
