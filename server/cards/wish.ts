/*
 * Handles a wish: three spare cards are paid, and either the wished card or a drawn one is added
 * to the album. The chance depends on the card's stars and on the luck stored with the albums,
 * which rises with each miss and returns to 0 when the wished card comes. Payment, luck and new
 * card are parts of one `SaveChange` and are stored together at the end.
 */
import { CardMatchType, CardState } from '#cards/CardDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { type NcCardWish, NsCardWishSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { GameTables } from '../GameTables';
import { invalid, Refusal } from '../Refusal';
import type { HandlerResult, Request } from '../requests/Request';
import { SaveChange } from '../save/SaveChange';
import { Albums, type Card, isInBoxes } from './Albums';
import { grantChange, isSettled } from './claims';
import { drawCard } from './draw';
import { doesWishComeTrue, raiseLuck } from './luck';
import { runningSeason } from './season';

const SMALL_SEASON_BOX = '10290';
const MAIN_BOX = '10245';

/**
 * Exchanges three spare cards for one card. If it is not the wished one, the player has more luck with the next wish.
 */
export function wishForCard({ account, body, tables, world, random }: Request<NcCardWish>): HandlerResult {
  const change = new SaveChange(account.save.parts);
  const albums = new Albums(change, tables);
  const { data } = albums;
  const season = runningSeason(world)?.activityParam ?? '';
  // A card is sent as three strings with its id in the last place, as in the response below:
  // album, group, card.
  const target = albums.card(body.targetCard[2] ?? '');
  const cards = target?.group.isMain ? albums.openMainCards() : albums.seasonCards(season);
  // The target must be missing from the album and belong to the cards that can come now. This
  // excludes cards of a season that is not running and main cards that are not open yet.
  if (!target || !cards.includes(target) || target.state !== CardState.LOCKED) {
    throw invalid(`nobody can wish for the card "${body.targetCard[2]}"`);
  }
  // The cards are removed one after another, so each check sees the earlier removals. Of a card
  // with three copies, two can be paid (3, 2, 1), and a third is refused because the last copy
  // must stay.
  const given = [body.card1, body.card2, body.card3].map(([, , id = '']) => removeSpareCard(account, albums, id));

  const luck = data.luckNum ?? 0;
  // With a weight of 30 and a luck of 40, the wish comes true in 30 + 40 / 2 = 50 per cent of
  // cases. Without a row for these stars, only luck counts.
  const weight = tables.rows('wishCards').find(({ level }) => level === target.row.level)?.weight ?? 0;
  const card = doesWishComeTrue(luck, weight, random())
    ? target
    : drawCard(cards, oddsOf(tables, target, season), random(), random());
  if (!card) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, 'no other card can come');
  // Even if the wish does not come true, the drawn card can be the wished one.
  data.luckNum = card === target ? 0 : raiseLuck(luck, given);
  albums.add(card);

  const part = make(NsCardWishSchema, { card: [card.group.album, card.group.row.id, card.row.id] });
  return grantChange(account, change, part);
}

function removeSpareCard(account: Account, albums: Albums, id: string): Card {
  const card = albums.card(id);
  if (!card || isSettled(account, albums, card.group.album) || card.count < 2 || !isInBoxes(card)) {
    throw invalid(`the card "${id}" is not to spare`);
  }
  albums.remove(card);
  return card;
}

/**
 * Returns the star weights for a wish that missed, borrowed from a card box of the same album. A
 * season box must also match the running season. If no box fits, the list is empty, no card can be
 * drawn and the wish is refused.
 */
function oddsOf(tables: GameTables, { group }: Card, season: string): readonly number[] {
  const isWanted = group.isMain
    ? ({ itemId }: { itemId: string }) => itemId === MAIN_BOX
    : ({ itemId, seasonId }: { itemId: string; seasonId: string }) =>
        itemId === SMALL_SEASON_BOX && seasonId === season;
  return tables.rows('cardBoxs').find((box) => box.boxType !== CardMatchType.NONE && isWanted(box))?.dropProb ?? [];
}
