/*
 * Fills a player's board with card boxes and the save with copies of one card, then performs one
 * random deal per call: open a box, take the other player's gift or give a card away. A box, a
 * card and an untaken gift count as one each, so a deal moves cards between these forms without
 * changing the players' sum.
 */
import { BoardType } from '#framework/constants/BoardType';
import { EnMid } from '#schema/pb';
import type { Friend } from './Friend';
import type { TradedGoods } from './TradedGoods';
import { untakenGifts } from './untakenGifts';

const BOX = '10248';
const BOXES = 12;
const CARD = '1300101';
const COPIES = 5;
const WIDTH = 7;

const boxesOf = ({ cells }: Friend) => cells.filter(({ item }) => item?.itemId === BOX);

/** Opens a card box like the board does: the box is removed when its card has arrived. */
async function openBox({ rules: { cards }, cells }: Friend, cell: (typeof cells)[number]): Promise<void> {
  const { item, vector } = cell;
  const card = await cards.takeCardFromCardBox(
    cards.getCurMatchBoxId(BOX),
    BoardType.MAIN,
    vector.x + vector.y * WIDTH,
  );
  // Looks the box up by its item, because the board may have changed during the request. Without a
  // card the box stays and still counts.
  if (card) cells.find((each) => each.item === item)?.clearItem();
}

/** Cards: they come from boxes on the board, and players give them to each other through links. */
export const cards: TradedGoods = {
  grants: [EnMid.MID_NC_OPEN_CARD_BOX, EnMid.MID_NC_GIVE_CARD, EnMid.MID_NC_RECEIVE_CARD],
  begin({ cells, rules }) {
    for (const cell of cells.filter(({ isEmpty }) => isEmpty).slice(0, BOXES)) cell.item = rules.newItem(BOX);
    const card = rules.cards.getCardData(CARD);
    card?.addCount(COPIES);
    rules.cards.getGroupData(card?.groupId ?? '')?.setUnlock();
  },
  async deal(friend, other, roll) {
    const [box] = boxesOf(friend);
    const [gift] = untakenGifts(other, other.account.cardGifts, friend);
    // With a box and a gift at hand, the chances are 1/2 to open, 1/3 to receive and 1/6 to give.
    if (box && roll(2)) await openBox(friend, box);
    else if (gift && roll(3)) await friend.rules.cardGifts.receiveCard(gift.recordId);
    else await friend.rules.cardGifts.giveCards(CARD, 0);
  },
  countGoods(friend) {
    const cards = [...(friend.rules.cards.userCardData?.cardDataMap.values() ?? [])];
    const held = boxesOf(friend).length + untakenGifts(friend, friend.account.cardGifts).length;
    return { cards: cards.reduce((sum, { count }) => sum + count, held) };
  },
};
