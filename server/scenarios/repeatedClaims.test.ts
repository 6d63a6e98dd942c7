/*
 * Runs one set of scenarios over several kinds of rewards and checks that refused requests, lost
 * responses and page crashes neither lose nor repeat a reward. Each row of claims names a request
 * and a Prepare function, which turns a fresh page into a Claim with the steps earn, isOffered and
 * claim. The tests earn the reward, upload the save, disturb the claim and then compare heldBy
 * with the amounts from the row. useServer also swaps the handler of the tested request, so that
 * the first scenario runs against servers with different behaviour.
 */
import { expect, test, vi } from 'vitest';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid, NsUserDataSchema } from '#schema/pb';
import type { OrderBoard } from '#tasks/handin/OrderBoard';
import { openEvents } from '#tools/openEvents';
import type { Account } from '../accounts/Account';
import { handlers } from '../requests/handlers';
import type { HandlerResult } from '../requests/Request';
import { eventually } from '../testing/eventually';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { playEvents } from './playEvents';

/* Rewards that the server grants and the game marks as claimed. The player must get each of them exactly once. */

const { Diamond, Power, Star } = ResourceType;
const SEASON_EVENT = '28';
const game = freshServer((server) => server.controls.setEvents([...(openEvents(SEASON_EVENT) ?? [])]));
type Instance = Awaited<ReturnType<typeof playEvents>>;

interface Claim {
  /** Gives the player what the reward is for. */
  earn(): void;
  /** True if the game offers the reward to the player. */
  isOffered(): boolean;
  /**
   * Resolves to a string once the reward is granted and to undefined if the server refuses, which
   * is what the first scenario compares.
   */
  claim(): Promise<unknown>;
}

/**
 * Starts the card controller for a player of level 20. The returned collect function adds every
 * card of a group twice, so the player also owns duplicates.
 */
async function openAlbums({ controllers, save }: GamePage, instance: Instance) {
  await import('#cards/UserCardDataModel');
  const { CardController } = await import('#cards/CardController');
  save.userData.playerData.level = 20;
  const cards = instance.addController(CardController);
  controllers.set('CardController', cards);
  cards.gameStart();
  const collect = (groupId: string) => {
    for (const id of cards.getGroupCardIds(groupId)) for (let copy = 0; copy < 2; copy++) cards.addCard(id);
  };
  return { cards, CardController, collect };
}

/**
 * Runs again for each page that is opened, also after a crash. It must therefore only set up
 * controllers and leave giving things to the player to earn. Otherwise a reopened page could earn
 * the reward a second time.
 */
type Prepare = (page: GamePage, instance: Instance) => Promise<Claim>;

/** `expected` is what the player has afterwards, see `heldBy`. */
const claims: readonly [what: string, EnMid, Prepare, expected: Partial<ReturnType<typeof heldBy>>][] = [
  [
    'the energy of a new card',
    EnMid.MID_NC_RECEIVE_CARD_UNLOCK_REWARD,
    async (page, instance) => {
      const { cards, CardController } = await openAlbums(page, instance);
      const id = '1300101';
      return {
        earn: () => cards.addCard(id),
        // A card that the player doesn't have yet may have no data, which counts as not offered.
        isOffered: () => cards.getCardData(id)?.canReward() ?? false,
        claim: () => CardController.requestCardUnlockReward(id, true),
      };
    },
    { amounts: { [Power]: 2 } },
  ],
  [
    'the reward of a complete group of cards',
    EnMid.MID_NC_RECEIVE_CARD_GROUP_GATHER_REWARD,
    async (page, instance) => {
      const { cards, CardController, collect } = await openAlbums(page, instance);
      const id = '1310001';
      return {
        earn: () => collect(id),
        isOffered: () => cards.getGroupData(id)?.canReward() ?? false,
        claim: () => CardController.requestCardGroupGatherReward(id, true),
      };
    },
    { amounts: { [Power]: 20, [Diamond]: 10 }, received: ['10217 x1'] },
  ],
  [
    'diamonds and group rewards for a past season',
    EnMid.MID_NC_CARD_MATCH_SATTLE,
    async (page, instance) => {
      // The order inside earn matters: curMatchData supplies the group while the season is still
      // current. Only then are the events removed and curMatchId replaced by an empty id, which
      // turns the season into a past one.
      const { cards, collect } = await openAlbums(page, instance);
      const { CardIntroduceViewController } = await import('#cards/season/CardIntroduceViewController');
      const windows = new CardIntroduceViewController();
      return {
        earn: () => {
          collect(cards.curMatchData?.groupDatas[0]?.id ?? '');
          game.server.controls.setEvents([]);
          vi.spyOn(cards, 'curMatchId', 'get').mockReturnValue('');
        },
        isOffered: () => cards.getNeedSettleMatchData() !== undefined,
        // The id is looked up at the time of the claim, because the season to settle exists only
        // after earn.
        claim: () => windows.requestCardSeasonSettle(cards.getNeedSettleMatchData()?.matchId ?? ''),
      };
    },
    { amounts: { [Power]: 40, [Diamond]: 20 }, received: ['10217 x1'] },
  ],
  [
    'the rewards of a commission order',
    EnMid.MID_NC_COMPLETE_TASK,
    openCommission,
    { amounts: { [Star]: 13, [Diamond]: 3 }, items: ['10006', '10006', '10015', '10015'] },
  ],
];

/**
 * Builds the claim for handing in an order whose items are spread over board and warehouse. As a
 * function declaration it is hoisted, so the claims table above can already refer to it.
 */
async function openCommission({ controllers, game: { board }, save }: GamePage, instance: Instance): Promise<Claim> {
  const { TaskManager } = await import('#tasks/TaskManager');
  const { EntrustController } = await import('#story/errands/EntrustController');
  await import('#story/errands/EntrustTaskHandler');
  const { handInOnServer } = await import('#tasks/handin/handInOnServer');
  const { handInOrder } = await import('#tasks/handin/handInOrder');
  const { planTake } = await import('#tasks/handin/planTake');
  const { newItem } = await import('#board/items/newItem');
  const { userData } = save;
  const main = userData.boardData ?? expect.fail('no board');
  // A board restored from a save keeps its grids. Initializing it again after a crash could wipe
  // the items that the test counts.
  if (!main.gameBoard.isInit) main.gameBoard.initBoardGrids(board.BoardSize);
  controllers.set('EntrustController', instance.addController(EntrustController));
  const orders = instance.addManager(TaskManager);
  orders.initTasks([TaskType.EntrustTask]);
  const order = orders.getTaskById('22700010', TaskType.EntrustTask) ?? expect.fail('no order');
  const position = { x: 0, y: 0 };
  const neededItems = order.taskItems.map(({ goodId: itemId }) => ({ itemId, position }));
  const width = board.BoardSize.width;
  // The cast covers a stub with just the one method that the hand-in needs here. It numbers cells
  // row by row: with a width of 7, the cell at x 2 and y 1 gets index 9.
  const orderBoard = { indexForGrid: ({ vector }) => vector.x + vector.y * width } as OrderBoard;
  // Calculated anew on each call from the current board and warehouse. It is undefined if the
  // items don't suffice, so isOffered also turns false once too few are left.
  const plan = () => planTake(neededItems, main.gameBoard.boardGrids, userData.unclaimedData.wareHouseDatas);
  return {
    earn: () => {
      Object.assign(userData.entrustData.getOrCreateEntrustData('2270001'), { hadGift: true, isAccepted: true });
      orders.getTaskHandler(TaskType.EntrustTask)?.setTaskState(order, TaskState.DoTasking);
      // The player has each item three times. One kind is on the board, the other one in the warehouse.
      const [onBoard = '', stored = ''] = neededItems.map(({ itemId }) => itemId);
      // Three copies of each kind and an order that takes one of each leave two of each, which is
      // the expected list of 10006 and 10015 twice. A repeated hand-in would leave only one.
      for (const cell of main.gameBoard.boardGrids.slice(0, 3)) cell.item = newItem(onBoard);
      for (const slot of userData.unclaimedData.wareHouseDatas.slice(0, 3))
        Object.assign(slot, { unlocked: true, itemData: newItem(stored) });
    },
    isOffered: () => order.taskState === TaskState.DoTasking && plan() !== undefined,
    claim: async () => {
      const granted = await handInOnServer(order, plan() ?? expect.fail('no items'), BoardType.MAIN, orderBoard);
      const view = { boardData: main.boardData, toWorld: () => position };
      // The items leave the page's board only after the server has agreed. After a refusal this is
      // skipped and the player still holds everything.
      if (granted) handInOrder(view, order, granted, { isGranted: true });
      return granted && order.taskId;
    },
  };
}

/** Servers that follow the same agreement, but do more or less than this one. */
const servers: Readonly<Record<string, (result: HandlerResult, before: Account) => HandlerResult>> = {
  'that remembers its grants': (result) => result,
  'that grants each request': (result, { claimed }) => ({
    ...result,
    ...(result.account && { account: { ...result.account, claimed } }),
  }),
  'that sends no save with its response': (result) => ({
    ...result,
    parts: result.parts.filter(({ $typeName }) => $typeName !== NsUserDataSchema.typeName),
  }),
};

function useServer(mid: EnMid, change: (typeof servers)[string]): void {
  const handler = handlers.get(mid) ?? expect.fail('no handler');
  // Bound before the spy is installed, since the mock would otherwise call itself for all the
  // other requests.
  const get = handlers.get.bind(handlers);
  // Only the tested request gets the changed handler. The second argument is the request's
  // account, from which the server that grants each request takes the old claimed value, so its
  // result carries no memory of the claim.
  vi.spyOn(handlers, 'get').mockImplementation((id) =>
    id === mid ? (request) => change(handler(request), request.account) : get(id),
  );
}

async function open(prepare: Prepare) {
  const page = await game.openPage();
  // Spreading the claim is possible because its functions are closures that don't use this.
  return { page, ...(await prepare(page, await playEvents(page, game.server))) };
}

/** The player's resources, the items on the board and in the warehouse, and the received items. */
function heldBy({ page: { save } }: { readonly page: GamePage }) {
  // Empty cells and slots drop out and the item ids are sorted, so two snapshots are equal even if
  // items have changed places.
  const { resourceData, propertyData, boardData } = save.userData.userDataModel;
  const places = [...(boardData?.grids ?? []), ...(propertyData?.warehouseGrids ?? [])];
  return {
    amounts: Object.fromEntries(resourceData?.resMap.map(({ type, value }) => [type, value]) ?? []),
    items: places.flatMap(({ item }) => item?.id ?? []).sort(),
    received: propertyData?.unclaimedDatas.map(({ itemId, count }) => `${itemId} x${count}`) ?? [],
  };
}

/** Opens a page with a player who can claim the reward. */
async function openWithReward(prepare: Prepare) {
  const player = await open(prepare);
  player.earn();
  // Uploads what earn has changed before a test sends the claim or crashes the page.
  await player.page.game.PlayerManager.upload();
  return player;
}

/** Claims the reward as long as the game offers it. */
async function claimAll(player: Claim): Promise<void> {
  // The first claim may lose its response and leave the reward on offer, so a second one is
  // allowed. A third fails the test.
  for (let tap = 0; player.isOffered(); tap++) {
    expect(tap).toBeLessThan(2);
    await player.claim();
  }
}

/**
 * Combines four claims with three servers into twelve cases. The claim's name and the server's
 * kind come first because they fill the two placeholders in the test title.
 */
const cases = claims.flatMap(([what, ...claim]) =>
  Object.entries(servers).map(([kind, change]) => [what, kind, change, ...claim] as const),
);

test.each(cases)('grants %s once with a server %s', async (_what, _kind, change, mid, prepare, expected) => {
  useServer(mid, change);
  const player = await openWithReward(prepare);
  const before = heldBy(player);
  // The refused claim must change nothing: it gives undefined, the reward stays on offer and the
  // player holds the same as before.
  game.server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, mid);
  expect([await player.claim(), player.isOffered(), heldBy(player)]).toEqual([undefined, true, before]);

  expect([await player.claim(), player.isOffered()]).toEqual([expect.any(String), false]);
  await player.page.game.PlayerManager.upload();
  // The spread replaces whole fields and doesn't add to them. A row must list all amounts that the
  // player has in the end, while fields it omits, such as items, must be unchanged.
  await eventually(() => expect(heldBy(player)).toEqual({ ...before, ...expected }));

  player.page.crash();
  const again = await open(prepare);
  // A new page sees only what was saved, so this shows that both the reward and its claimed mark
  // have survived the crash.
  expect([again.isOffered(), heldBy(again)]).toEqual([false, { ...before, ...expected }]);
});

test.each(claims)('grants %s once if the response is lost', async (_what, mid, prepare, expected) => {
  const player = await openWithReward(prepare);
  const before = heldBy(player);
  game.server.controls.loseNextResponse(mid);
  await claimAll(player);
  expect(heldBy(player)).toEqual({ ...before, ...expected });
});

test.each(claims)('grants %s once if the page crashes before the response', async (_what, mid, prepare, expected) => {
  const player = await openWithReward(prepare);
  const before = heldBy(player);
  game.server.controls.loseNextResponse(mid);
  // Not awaited, because the page is gone before the claim can finish.
  void player.claim();
  // Watches the account on the server instead of the page, so that the crash comes after the
  // server has reacted to the claim.
  await eventually(() => expect(game.server.accounts.find(player.page.uid)?.save.sign).toBe(''));
  player.page.crash();

  const again = await open(prepare);
  // earn is not called again, so a reward on offer here can only stem from the saved state. The
  // result is compared with the snapshot from the first page.
  await claimAll(again);
  expect(heldBy(again)).toEqual({ ...before, ...expected });
});
