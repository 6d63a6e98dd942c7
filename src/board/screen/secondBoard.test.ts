/*
 * Exercises a second board that opens as a popup above the main one, through real touches on a
 * headless stage. Before each test, a main board full of equal items but for one cell is opened,
 * and a prefab for the festival page is registered. `openFestival()` hands the board data to the
 * page through a static field and shows it. `drag()` then sends touches to the engine and waits
 * for the animations. The tests compare the data, the emitted moments and the visible nodes, to
 * prove that input, look and fullness belong to the right board, also when the data behind an open
 * board changes.
 */
import { fromBinary, toBinary } from '@bufbuild/protobuf';
import { beforeEach, expect, test } from 'vitest';
import '#board/rules/allRules';
import { type MergeItemModel, MidAtumMergeItemModel, SummerBoardModel } from '#config/generated/models';
import { screen } from '#content/prefabs/kit/view';
import { fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import { type Point, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { asset } from '#engine/prefab/builder';
import { instantiate } from '#engine/prefab/instantiate';
import { type Tween, tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { ViewManager } from '#framework/views/ViewManager';
import { BoardScreen } from '#hosts/headless/BoardScreen';
import * as pb from '#schema/pb';
import { boardChanged, itemPlaced, mergeShown } from '../boardMoments';
import type { BaseBoardData } from '../data/BaseBoardData';
import { CupBoardData } from '../data/CupBoardData';
import { MiniBoardData } from '../data/MiniBoardData';
import { MiniBoardSize } from '../grid/BoardSizes';
import { ItemState } from '../items/ItemDefine';
import { BoardController } from '../registry/BoardController';
import type { MergeResult } from '../rules/MergeResult';
import { CustomBGType } from '../view/cells/CustomBGType';
import type { BoardPage } from './BoardPage';
import { BoardViewController } from './BoardViewController';
import { GameBoardView } from './GameBoardView';

const [WHEAT, COOKIE] = ['1', '2'] as const;
const [BUD, BLOSSOM] = ['501', '502'] as const;
const rows: readonly Partial<MergeItemModel>[] = [
  { id: WHEAT, lv: 1, mergeTarget: COOKIE },
  { id: COOKIE, lv: 2 },
];
/**
 * Fields that both festival rows share. It is spread first, so a row can replace a field: BUD gets
 * BLOSSOM as its merge target, while BLOSSOM keeps '0'.
 */
const festive = { iconRes: 'item_line_whiteday', ownchain: '9', lv: 1, mergeTarget: '0' };
const TEMPLATE = 'gameassets/-views/board-2/game_board/prefabs/game_board';

/** A festival's board with its own size, look and animations. */
class FestivalBoard extends GameBoardView {
  /**
   * The result id of each merge on this board, in order. It shows that the override was called on
   * the festival's board.
   */
  readonly merged: (string | undefined)[] = [];
  flights = 0;

  override get boardSize() {
    return MiniBoardSize;
  }

  override get boardGridMargin(): number {
    return 4;
  }

  override get backgroundType(): CustomBGType {
    return CustomBGType.AUTUMN;
  }

  /**
   * The base method must still run, because the override adds a record and replaces nothing.
   */
  override onMergeResult(result: MergeResult): void {
    super.onMergeResult(result);
    this.merged.push(result.nextItemId);
  }

  /**
   * Returns the tween without starting it. Its 0.3 seconds fit well into the second that the first
   * test waits before it counts the flights.
   */
  override getItemFlayAnimation(node: Node, target: Point): Tween<Node> {
    this.flights += 1;
    return tween(node).to(0.3, { ...target, scale: 1 });
  }
}

/** The page of a festival, which opens above the main board. */
@registerClass('MidAutumnActivityView')
class FestivalView extends BaseView implements BoardPage {
  /**
   * The page is created by its controller, so a test can't pass the data to a constructor. The
   * getter below reads this field each time, so a test can replace the data while the page exists
   * and then call the board's `onOpen()`.
   */
  static data: BaseBoardData;
  /**
   * Read once, in `onInit()`, so a test must set it before it calls `openFestival()`. As a static
   * field it outlasts a test, which is why `beforeEach` sets it back.
   */
  static Board: typeof GameBoardView = FestivalBoard;
  board: GameBoardView | undefined;

  get boardData(): BaseBoardData {
    return FestivalView.data;
  }

  override viewPrefabDirectory(): string {
    return 'remote/festival';
  }

  /**
   * The node is in the tree and has its size and place before the board is bound to it. With a
   * width of 500, x = -250 moves its origin left by half the width.
   */
  override onInit(): void {
    const template = this.getPrefabWithName('game_board');
    if (!template) throw new Error('The festival has no board.');
    const node = instantiate(template);
    this.boundNode.addChild(node);
    node.width = 500;
    node.position = { x: -250, y: -300 };
    this.board = new FestivalView.Board(this, this.boardData);
    this.board.bindNode(node);
    this.board.boardPage = this;
  }

  override onOpen(): void {
    this.board?.onOpen();
  }

  override onClose(): void {
    this.board?.onClose();
  }
  /**
   * The members from here on are required of a page, but these tests don't depend on what they do,
   * so they do nothing or return a neutral value.
   */
  async btnFlash(): Promise<void> {}
  checkCollectItems(): void {}
  onSelectDataProvider(): void {}
  onUnselectDataProvider(): void {}
  getRoseWorldPositon = () => undefined;
  receiveWorldPositionForAnimation = () => ZERO;
}

@registerClass('MidAutumnActivityViewController')
class FestivalViewController extends BaseViewController<FestivalView> {
  readonly greenHandId = BUD;
}

let game: BoardScreen;
let main: GameBoardView;

beforeEach(async () => {
  FestivalView.Board = FestivalBoard;
  // Equal items in all cells except one, so that nearly any drag on the main board would merge two of them.
  const places = Array.from({ length: 63 }, (_, index) => `${index % 7},${Math.floor(index / 7)}`);
  // A row has 7 cells, so index 8 becomes "1,1". The slice drops index 62, which is "6,8", the one
  // empty cell.
  game = await BoardScreen.open(rows, { board: Object.fromEntries(places.slice(0, 62).map((at) => [at, WHEAT])) });
  const view = Entry.getController(BoardViewController)?.gameBoardView;
  if (!view) throw new Error('The main board did not open.');
  main = view;
  // These rows must exist before a festival board is opened, because its items are looked up by
  // these ids.
  fillTable(MidAtumMergeItemModel, [
    { ...festive, id: BUD, mergeTarget: BLOSSOM },
    { ...festive, id: BLOSSOM, lv: 2 },
  ]);
  // There is no mask, so the main board stays visible around the popup. The prefab of the board is
  // listed as an asset, so that `onInit()` can get it by name.
  const settings = {
    options: { showMask: false, viewLayer: ViewLayer.Popup, viewAnimation: ViewAnimation.Default },
    assets: { prefabs: [asset('prefab', TEMPLATE)] },
  };
  game.stage.prefab('remote/festival/mid_autumn_activity_view', screen('mid_autumn_activity_view', settings, []));
});

/**
 * The data is set first, because the page reads it while it is being created. If the page has no
 * board after one second, the error stops the test here and not at a later, less clear
 * expectation.
 */
async function openFestival(data: BaseBoardData) {
  FestivalView.data = data;
  const controller = game.stage.controller(FestivalViewController);
  game.stage.entry.getManager(ViewManager)?.showView(controller);
  await game.stage.seconds(1);
  const board = controller.getView()?.board;
  if (!board) throw new Error('The festival did not open.');
  return { controller, board };
}

/**
 * Lists item ids in the order of the cells. An empty cell gives an empty array, which `flatMap`
 * drops.
 */
const idsOn = (data: BaseBoardData) => data.gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? []);

/**
 * All three events have the same touch id, so they count as one finger. The wait lets a merge or a
 * move finish before the test looks at the result.
 */
async function drag(from: Point, to: Point): Promise<void> {
  const finger = (location: Point) => ({ id: 1, location, screen: location });
  engine.touches.start(finger(from));
  engine.touches.move(finger(to));
  engine.touches.end(finger(to));
  await game.stage.seconds(1.5);
}

/**
 * Gives the world position of a cell's center. A cell outside the board doesn't fail, but gives
 * the world position of the board's own zero point.
 */
const place = (board: GameBoardView, x: number, y: number): Point =>
  board.toWorld(board.gameBoard.gridAt({ x, y })?.center ?? ZERO);

test("plays a festival's board above the main one", async () => {
  const calls: string[] = [];
  // `BoardType[board]` turns the number into its name, so the recorded texts can be read in a
  // failed expectation.
  mergeShown.attach('CandyController', (_result, _at, board) => calls.push(`merged on ${BoardType[board]}`));
  boardChanged.attach('ScratchController', (_source, board) => calls.push(`changed ${BoardType[board]}`));
  itemPlaced.attach('FireflyController', (item, _grid, board) => calls.push(`${item.itemId} on ${BoardType[board]}`));
  const data = new MiniBoardData();
  const { controller, board } = await openFestival(data);
  const before = game.items;
  expect(idsOn(data)).toEqual([BUD, BUD]);

  // The two buds become one blossom. The expected calls also fix the order, first the merge and
  // then the change, and show that a merge doesn't count as a placed item.
  await drag(place(board, 2, 0), place(board, 3, 0));
  expect([idsOn(data), (board as FestivalBoard).merged]).toEqual([[BLOSSOM], [BLOSSOM]]);
  expect(calls).toEqual(['merged on AUTUMN', 'changed AUTUMN']);

  // The main board is visible beside the small one, but must ignore this drag.
  await drag(place(main, 0, 0), place(main, 1, 0));
  expect(game.items).toEqual(before);

  // Both puts use the same point and both succeed on different cells, so the point is not the
  // target cell. The id 'lost' is in no table, so that put fails and starts no flight, which
  // leaves two flights.
  board.putItemInBoardById(BUD, { x: 0, y: 0 });
  expect(board.putSealedItemInBoardById(BUD, { x: 0, y: 0 }).putGrid?.item?.state).toBe(ItemState.Sealed);
  expect(board.putItemInBoardById('lost', ZERO).isSuccess).toBe(false);
  await game.stage.seconds(1);
  expect((board as FestivalBoard).flights).toBe(2);
  // The first two entries come from the merge, so they are skipped.
  expect(calls.slice(2)).toEqual([`${BUD} on AUTUMN`, `${BUD} on AUTUMN`]);

  // Goes through real bytes and a new board object, so an item that is lost in either direction
  // changes the list.
  const bytes = toBinary(pb.UserBoardDataSchema, data.serialization());
  expect(idsOn(new MiniBoardData().deserialization(fromBinary(pb.UserBoardDataSchema, bytes)))).toEqual(idsOn(data));

  // Once the popup is hidden, the main board is current again, and the drag that was ignored
  // before now makes one cookie. The festival's data keeps its three items: one blossom and two
  // buds.
  controller.hideView();
  await game.stage.seconds(0.5);
  expect(BoardController.getCurBoard()).toBe(main);
  await drag(place(main, 0, 0), place(main, 1, 0));
  expect(game.items.filter((id) => id === COOKIE)).toHaveLength(1);
  expect([idsOn(data).length, game.stage.logTexts('error')]).toEqual([3, []]);
});

test("changes the main board with the theme, but not the festival's board", async () => {
  const { board } = await openFestival(new MiniBoardData());
  // Reads the background of the first cell of each board. The festival's board overrides
  // `backgroundType`, so the event must not change it.
  const looks = () => [main, board].map(({ layers }) => layers.background.gridAt(ZERO)?.curCustomType);
  EventManager.instance?.dispatchEvent(EventName.CHANGE_ITEM_BG, CustomBGType.CANDY);
  expect(looks()).toEqual([CustomBGType.CANDY, CustomBGType.AUTUMN]);
});

test('shows the items of another cup as soon as its board opens', async () => {
  fillTable(SummerBoardModel, [{ id: '1', grid: [0, 0], item: Number(WHEAT), type: 0 }]);
  FestivalView.Board = GameBoardView;
  const { board } = await openFestival(new CupBoardData('1450001'));
  // Lists the cells whose item is really visible: its content node and all parents must be active.
  // Correct data alone would not pass.
  const seen = () =>
    board.gameBoard.boardGrids.flatMap(({ vector }, index) =>
      board.layers.item.itemAt(vector)?.node?.child('content')?.activeInHierarchy ? [index] : [],
    );
  // The target cell has index 5 + 5 * 7 = 40.
  await drag(place(board, 0, 0), place(board, 5, 5));
  expect(seen()).toEqual([40]);
  board.onClose();
  FestivalView.data = new CupBoardData('other');
  board.onOpen();
  // Waits for frames instead of seconds, so the new cup's item must be visible almost at once.
  await game.stage.frames();
  expect(seen()).toEqual([0]);
});

test('checks the current board for empty cells', async () => {
  // Fills the one empty cell, so the main board is full.
  main.putItemInBoardById(WHEAT, ZERO);
  expect(BoardController.isBoardFull).toBe(true);
  const { controller } = await openFestival(new MiniBoardData());
  expect(BoardController.isBoardFull).toBe(false);
  // Destroys the page instead of hiding it. This must also make the main board current again.
  controller.destroyView();
  expect([BoardController.isBoardFull, BoardController.curBoardType]).toEqual([true, BoardType.MAIN]);
});

test('shows the board of the current cup, also after a reset', async () => {
  fillTable(SummerBoardModel, [{ id: '1', grid: [0, 0], item: Number(WHEAT), type: 0 }]);
  FestivalView.Board = GameBoardView;
  const [first, second] = [new CupBoardData('1450001'), new CupBoardData('other')];
  const { board } = await openFestival(first);
  // The expectations compare this cell by identity. An equal cell of the other cup would not pass.
  const shown = () => board.layers.item.itemAt(ZERO)?.boardGrid;
  expect(shown()).toBe(first.gameBoard.boardGrids[0]);

  // The data is replaced without `onClose()`, so `onOpen()` alone must bind the view to the new
  // cells. The drag then moves the item of the second cup to cell 40, while the first cup keeps
  // its item in cell 0.
  FestivalView.data = second;
  board.onOpen();
  expect(shown()).toBe(second.gameBoard.boardGrids[0]);
  await drag(place(board, 0, 0), place(board, 5, 5));
  const spot = (data: BaseBoardData) => data.gameBoard.boardGrids.findIndex(({ item }) => item);
  expect([spot(first), spot(second)]).toEqual([0, 40]);

  // The reset puts the item back into cell 0, and `refresh()` brings the view up to date. The last
  // drag proves that touches also reach the cells after the reset.
  second.reset();
  board.refresh();
  await game.stage.seconds(0.5);
  expect([spot(second), shown()]).toEqual([0, second.gameBoard.boardGrids[0]]);
  await drag(place(board, 0, 0), place(board, 5, 5));
  expect(spot(second)).toBe(40);
});
