/*
 * Exchanges a card box on a board for a card. The request is checked against the box table, the
 * running season and the player's level, then the box leaves its cell and a card is drawn from the
 * season's album or from the open part of the main album. All steps edit the same `SaveChange`,
 * which is stored only by `grantChange` at the end, so a refusal on the way stores nothing.
 */
import { CardMatchType } from '#cards/CardDefine';
import { BoardType } from '#framework/constants/BoardType';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { type NcOpenCardBox, NsOpenCardBoxSchema, PassCardDataSchema } from '#schema/pb';
import { invalid, Refusal } from '../Refusal';
import type { HandlerResult, Request } from '../requests/Request';
import { SaveChange } from '../save/SaveChange';
import { Albums } from './Albums';
import { grantChange } from './claims';
import { drawCard } from './draw';
import { runningSeason } from './season';

const BOARD_WIDTH = 7;
const NORMAL_STATE = 0;
/** Points for the pass of the card season when the player opens a card box of this season. */
const PASS_POINTS = 10;

/** Opens a card box on a board: removes the box and draws its card. */
export function openCardBox({ account, body, tables, world, random }: Request<NcOpenCardBox>): HandlerResult {
  const box = tables.row('cardBoxs', body.boxId);
  if (!box) throw invalid(`no card box "${body.boxId}"`);
  const season = runningSeason(world);
  const isOfSeason = box.boxType === CardMatchType.MATCH;
  // If no season runs, the left side is undefined and the box is refused as well.
  if (isOfSeason && season?.activityParam !== box.seasonId) throw invalid(`season ${box.seasonId} does not run`);

  const change = new SaveChange(account.save.parts);
  const { level = 1 } = change.open('playerData');
  if (level < tables.packNumber('cardLevel')) throw invalid(`level ${level} has no cards yet`);
  removeBox(change, body, box.itemId);

  const albums = new Albums(change, tables);
  const cards = isOfSeason ? albums.seasonCards(box.seasonId) : albums.openMainCards();
  // The first random number chooses the number of stars, the second the card among those with so
  // many stars.
  const card = drawCard(cards, box.dropProb, random(), random());
  if (!card) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `box ${box.id} holds no card`);
  albums.add(card);
  if (isOfSeason && season) addPassPoints(change, season.activityId);

  return grantChange(account, change, make(NsOpenCardBoxSchema, { cardId: card.row.id }));
}

function removeBox(change: SaveChange, { boardType, itemIndex }: NcOpenCardBox, itemId: string): void {
  // Any board type other than `CHEF` means the main board.
  const board = boardType === BoardType.CHEF ? change.open('chefData').boardData : change.open('boardData');
  // Cells are counted row by row: x = 3 and y = 2 give 2 * 7 + 3 = 17. A missing coordinate counts
  // as 0.
  const cell = board?.grids.find(({ x = 0, y = 0 }) => y * BOARD_WIDTH + x === itemIndex);
  const { item } = cell ?? {};
  // The item must be the one that belongs to the requested box, otherwise a cheap box could be
  // opened as another. A missing state counts as normal.
  if (!cell || item?.id !== itemId || (item.state ?? NORMAL_STATE) !== NORMAL_STATE) {
    throw invalid(`no box ${itemId} lies in cell ${itemIndex} of board ${boardType}`);
  }
  cell.item = undefined;
}

function addPassPoints(change: SaveChange, activityId: string): void {
  const { passCardDatas } = change.open('passCardData');
  // Points are kept for each run of the event, by its activity id and not by the season id of the
  // cards. The first box of a run creates the entry with 10 points, the second raises it to 20.
  const run = passCardDatas.find((each) => each.activityId === activityId);
  if (run) run.exp = (run.exp ?? 0) + PASS_POINTS;
  else passCardDatas.push(make(PassCardDataSchema, { activityId, levels: 1, exp: PASS_POINTS }));
}
