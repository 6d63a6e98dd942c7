import { CardMatchType } from '#cards/CardDefine';
import { BoardType } from '#framework/constants/BoardType';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnActivityType,
  type NcOpenCardBox,
  NsOpenCardBoxSchema,
  PassCardDataSchema,
  UserBoardDataSchema,
  UserChefDataSchema,
  UserPassCardSchema,
  UserPlayerDataSchema,
} from '#schema/pb';
import { invalid, Refusal } from '../Refusal';
import type { HandlerResult, Request } from '../requests/Request';
import { withGrant } from '../save/applyUpload';
import { Part, SaveChange } from '../save/SaveChange';
import { servedSave } from '../save/servedSave';
import { Albums } from './Albums';
import { drawCard, prepareDraw } from './draw';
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
  if (isOfSeason && season?.activityParam !== box.seasonId) throw invalid(`season ${box.seasonId} does not run`);

  const change = new SaveChange(account.save.parts);
  const { level = 1 } = change.open(Part.Player, UserPlayerDataSchema);
  if (level < tables.packNumber('cardLevel')) throw invalid(`level ${level} has no cards yet`);
  removeBox(change, body, box.itemId);

  const albums = new Albums(change, tables);
  const draw = prepareDraw(account, box.id, random);
  const [starRoll = 0, cardRoll = 0] = draw.rolls;
  const cards = isOfSeason ? albums.seasonCards(box.seasonId) : albums.openMainCards();
  const card = drawCard(cards, box.dropProb, starRoll, cardRoll);
  if (!card) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `box ${box.id} holds no card`);
  albums.add(card);
  if (isOfSeason && season) addPassPoints(change, season.activityId);

  const opened = withGrant(draw.account, change.changedParts(), draw.claim);
  const parts = [servedSave(opened, [Part.Cards, Part.Passes]), make(NsOpenCardBoxSchema, { cardId: card.row.id })];
  return { parts, account: opened };
}

function removeBox(change: SaveChange, { boardType, itemIndex }: NcOpenCardBox, itemId: string): void {
  const board =
    boardType === BoardType.CHEF
      ? change.open(Part.Chef, UserChefDataSchema).boardData
      : change.open(Part.Board, UserBoardDataSchema);
  const cell = board?.grids.find(({ x = 0, y = 0 }) => y * BOARD_WIDTH + x === itemIndex);
  const { item } = cell ?? {};
  if (!cell || item?.id !== itemId || (item.state ?? NORMAL_STATE) !== NORMAL_STATE) {
    throw invalid(`no box ${itemId} lies in cell ${itemIndex} of board ${boardType}`);
  }
  cell.item = undefined;
}

function addPassPoints(change: SaveChange, activityId: string): void {
  const { passCardDatas } = change.open(Part.Passes, UserPassCardSchema);
  const run = passCardDatas.find((each) => each.activityId === activityId);
  const activityType = EnActivityType.ACTIVITY_TYPE_MATCH_CARD;
  if (run) run.exp = (run.exp ?? 0) + PASS_POINTS;
  else passCardDatas.push(make(PassCardDataSchema, { activityId, activityType, levels: 1, exp: PASS_POINTS }));
}
