/*
 * Lays card boxes on the board, opens them through the card controller and checks that each box
 * turns into exactly one card, also when a response, the connection or the page is lost. The boxes
 * are uploaded before they are opened, so the server and a later page know them. Since a box is
 * removed only after its card has arrived, the sum of boxes and cards must stay the same. The last
 * test sells the spare cards of a past season for diamonds.
 */
import { expect, test, vi } from 'vitest';
import type { CardController } from '#cards/CardController';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnMid } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { openEvents } from '#tools/openEvents';
import { handlers } from '../requests/handlers';
import { cutAfterGrant } from './cutAfterGrant';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';

/* Card boxes on pages that lose responses and crash. */

const SETTLE = EnMid.MID_NC_CARD_MATCH_SATTLE;
const SEASON_BOX = '10248';
const WIDTH = 7;
const game = freshServer((server) => server.controls.setEvents([...(openEvents('28') ?? [])]));

interface Player {
  readonly page: GamePage;
  readonly cards: CardController;
}

async function open(): Promise<Player> {
  const page = await game.openPage();
  const { ActivityManager } = await import('#activity/ActivityManager');
  const { CardController } = await import('#cards/CardController');
  await import('#cards/UserCardDataModel');
  const { instance } = page.game.Entry;
  if (!instance) return expect.fail('the game has not started');
  ActivityManager.data = game.server.world.events.map((event) => ({ ...event, activityId: String(event.activityId) }));
  instance.addManager(ActivityManager);
  page.save.userData.playerData.level = 18;
  const board = page.save.userData.boardData?.gameBoard;
  // Sets up the board only if the save has none. A new page after a crash must keep its stored
  // cells, because the tests count the boxes left there.
  if (!board?.isInit) board?.initBoardGrids(page.game.board.BoardSize);
  const cards = instance.addController(CardController);
  page.controllers.set('CardController', cards);
  cards.gameStart();
  return { page, cards };
}

const cellsOf = ({ page }: Player) => page.save.userData.boardData?.gameBoard.boardGrids ?? [];
const boxes = (player: Player) => cellsOf(player).filter(({ item }) => item?.itemId === SEASON_BOX);
/**
 * Lists an id once per copy, so that the length counts duplicates too: two copies of one card and
 * one of another give three entries.
 */
const owned = ({ cards }: Player) =>
  [...(cards.userCardData?.cardDataMap.values() ?? [])].flatMap(({ id, count }) => Array<string>(count).fill(id));

/** Puts card boxes into the first cells of the board. Replaces the items that are there. */
async function lay(player: Player, count: number): Promise<void> {
  const { newItem } = await import('#board/items/newItem');
  for (const cell of cellsOf(player).slice(0, count)) {
    const item = newItem(SEASON_BOX);
    if (item) cell.item = item;
  }
  // Without this upload, a page opened after a crash would not find the boxes.
  await player.page.game.PlayerManager.upload();
}

/** Opens the first card box like the board does: the box is removed when its card has arrived. */
async function openBox(player: Player): Promise<string> {
  const [cell] = boxes(player);
  if (!cell) return expect.fail('no box is left');
  const { x, y } = cell.vector;
  const boxId = player.cards.getCurMatchBoxId(SEASON_BOX);
  // The position is a running number over rows of 7 cells: x = 2 and y = 1 give 9.
  const card = await player.cards.takeCardFromCardBox(boxId, BoardType.MAIN, x + y * WIDTH);
  // Without a card the box stays, so the player can open it again.
  if (card) cell.clearItem();
  return card;
}

test('gives one card for each box', async () => {
  const player = await open();
  await lay(player, 3);
  const got = [await openBox(player), await openBox(player), await openBox(player)];
  expect([owned(player).sort(), boxes(player)]).toEqual([got.sort(), []]);
});

test('adds the card and removes its box if the response was lost', async () => {
  const player = await open();
  await lay(player, 3);
  game.server.controls.loseNextResponse(EnMid.MID_NC_OPEN_CARD_BOX);
  const card = await openBox(player);
  expect([owned(player), boxes(player).length]).toEqual([[card], 2]);
  const next = await openBox(player);
  expect(owned(player)).toContain(next);
});

test('keeps either the box or its card if the page crashes before the response', async () => {
  const player = await open();
  await lay(player, 2);
  game.server.controls.loseNextResponse(EnMid.MID_NC_OPEN_CARD_BOX);
  void openBox(player);
  // The crash has to come after the server has handled the request, but while the page still waits
  // for the card.
  await eventually(() => expect(game.server.accounts.find(player.page.uid)?.save.sign).toBe(''));
  player.page.crash();

  const again = await open();
  // Either one box has become a card, 1 + 1, or nothing has happened, 0 + 2. A lost or doubled
  // card would change the sum.
  expect(owned(again).length + boxes(again).length).toBe(2);
  for (let box = boxes(again).length; box > 0; box--) await openBox(again);
  expect(owned(again)).toHaveLength(2);
});

test('keeps either the box or its card if the connection is lost before the response', async () => {
  const player = await open();
  await lay(player, 3);
  await cutAfterGrant(game.server, player.page, EnMid.MID_NC_OPEN_CARD_BOX, () => openBox(player));
  // If the cut has ended the socket for good, the player needs a new page. Otherwise the old page
  // goes on.
  const again = player.page.game.Socket.isOver ? await open() : player;
  expect(owned(again).length + boxes(again).length).toBe(3);
  for (let box = boxes(again).length; box > 0; box--) await openBox(again);
  expect(owned(again)).toHaveLength(3);
});

test('grants diamonds for the album of a past season once, even if the response was lost', async () => {
  const player = await open();
  await lay(player, 4);
  while (boxes(player).length) await openBox(player);
  const { CardIntroduceViewController } = await import('#cards/season/CardIntroduceViewController');
  const windows = new CardIntroduceViewController();
  const season = player.cards.curMatchId;
  const diamonds = () => player.page.amount(ResourceType.Diamond);
  const worth = player.cards.curMatchData?.countRedundantCardSalePrice() ?? 0;
  const before = diamonds();
  // A worth of 0 would make the later comparison meaningless. During the season, the claim must
  // return nothing.
  expect([worth > 0, await windows.requestCardSeasonSettle(season)]).toEqual([true, undefined]);

  game.server.controls.setEvents([]);
  // The server stores the save that comes with the claim, but grants nothing.
  player.page.save.userResData.addResource(ResourceType.Coin, 5);
  // Bound before the spy is installed. A call of `handlers.get` inside the replacement would call
  // the replacement again without end.
  const findHandler = handlers.get.bind(handlers);
  const withoutGrant = vi
    .spyOn(handlers, 'get')
    .mockImplementation((mid) => (mid === SETTLE ? () => ({ parts: [] }) : findHandler(mid)));
  game.server.controls.loseNextResponse(SETTLE);
  expect([await windows.requestCardSeasonSettle(season), diamonds()]).toEqual([undefined, before]);
  withoutGrant.mockRestore();

  game.server.controls.loseNextResponse(SETTLE);
  // Both taps report the season as settled, but the diamonds must rise by `worth` once, not twice.
  for (let tap = 0; tap < 2; tap++)
    expect([await windows.requestCardSeasonSettle(season), diamonds()]).toEqual([season, before + worth]);
  expect(player.cards.getMatchData(season)?.isSettled).toBe(true);
});
