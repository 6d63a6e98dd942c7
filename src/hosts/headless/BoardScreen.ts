/*
 * Builds the real main board view on a headless `Stage` and lets tests tap it and look at the
 * result. `open` fills the config tables from its arguments, then `show` registers the prefabs,
 * creates the controllers, lets the caller change the save and shows the board. The save is the
 * shared state: `placeItems` writes to it before the view opens, and the getters read it afresh on
 * each access, so they reflect what taps have changed.
 */
import '#board/data/UserBoardDataModel';
import { BoardSize } from '#board/grid/BoardSizes';
import type { GameBoard } from '#board/grid/GameBoard';
import { ItemFactory } from '#board/items/ItemFactory';
import { UnclaimedItemListViewController } from '#board/received/UnclaimedItemListViewController';
import { BoardViewController } from '#board/screen/BoardViewController';
import { WareHouseViewController } from '#board/warehouse/WareHouseViewController';
import '#board/received/UnclaimedItemButton';
import '#board/received/UnclaimedItemListView';
import '#board/screen/BoardView';
import '#board/warehouse/view/WareHouseView';
import { BoardThemeModel, type MergeItemModel, WarehouseModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillTable } from '#data/testing/testTables';
import type { UserDataModel } from '#data/UserDataModel';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { compilePrefab, type NodeDraft } from '#engine/prefab/builder';
import { AssetsManager } from '#framework/assets/AssetsManager';
import '#framework/views/ViewAnimators';
import { ViewManager } from '#framework/views/ViewManager';
import '#tasks/bar/TaskView';
import { BlankAtlas, fillBoardTables } from './boardStage';
import { Stage } from './Stage';

/**
 * Vite expands this glob at build time, so the patterns must stay literal strings. `eager` makes
 * the drafts available at once, without awaiting imports.
 */
const modules = import.meta.glob<{ readonly default: NodeDraft }>(
  [
    '../../../content/prefabs/gameassets/-views/board-2/**/*.ts',
    '../../../content/prefabs/gameassets/-views/order/**/*.ts',
    '../../../content/prefabs/gameassets/-views/task-3/**/*.ts',
    '../../../content/prefabs/remote/-passCard/-mainPassCard/{entrance,order}/prefab/*.ts',
    '../../../content/prefabs/remote/-views/custombox/**/*.ts',
    '../../../content/prefabs/remote/warehouse/**/*.ts',
  ],
  { eager: true },
);
/**
 * Turns a file name into a prefab path: `../../../content/prefabs/remote/warehouse/a.ts` becomes
 * `remote/warehouse/a`. References between prefabs are looked up under the same form.
 */
const ROOT = '/content/prefabs/';
const drafts = new Map(
  Object.entries(modules).map(([file, { default: draft }]) => [
    file.slice(file.indexOf(ROOT) + ROOT.length, -'.ts'.length),
    draft,
  ]),
);

export interface BoardItems {
  /** Item ids by board position, such as `{ "2,3": "10001" }`. */
  readonly board?: Readonly<Record<string, string>>;
  /** Ids of the items in the first warehouse slots. */
  readonly warehouse?: readonly string[];
  /**
   * Counts by item id: `{ "10001": 2 }` adds two of that item.
   */
  readonly received?: Readonly<Record<string, number>>;
}

/** Shows the main board with its order bar, warehouse and received items, for tests. */
export class BoardScreen {
  readonly received: UnclaimedItemListViewController;
  readonly warehouse: WareHouseViewController;

  /**
   * Creates both controllers before `prepare` runs, because `placeItems` writes through
   * `warehouse`.
   */
  private constructor(readonly stage: Stage) {
    this.received = stage.controller(UnclaimedItemListViewController);
    this.warehouse = stage.controller(WareHouseViewController);
  }

  static async open(
    rows: readonly Partial<MergeItemModel>[],
    items: BoardItems,
    slots: readonly Partial<WarehouseModel>[] = [],
  ): Promise<BoardScreen> {
    const stage = new Stage();
    fillBoardTables(rows);
    fillTable(BoardThemeModel, []);
    // Without slots the warehouse table keeps its current rows.
    if (slots.length) fillTable(WarehouseModel, slots);
    return BoardScreen.show(stage, (screen) => screen.placeItems(items));
  }

  /** Opens the board with the config tables as they are. `prepare` can change the save before the board opens. */
  static async show(stage: Stage, prepare: (screen: BoardScreen) => void): Promise<BoardScreen> {
    // `Stage` does not add this manager itself. The `save` getter reads it, so it must be there
    // before `prepare` runs.
    stage.entry.addManager(PlayerManager);
    const assets = stage.entry.getManager(AssetsManager);
    // Gives every atlas request a blank atlas, so no atlas file has to exist.
    if (assets) assets.loadAtlasAsync = async (path) => new BlankAtlas(path);
    // Shared by all calls in the loop, so a prefab already registered through a reference is not
    // compiled again.
    const registeredPaths = new Set<string>();
    for (const path of drafts.keys()) addTemplate(stage, path, registeredPaths);
    const screen = new BoardScreen(stage);
    prepare(screen);
    const board = stage.controller(BoardViewController);
    stage.entry.getManager(ViewManager)?.showView(board);
    // Each frame first waits for files that are loading, so the view gets its prefabs before it is
    // given the focus.
    await stage.frames(2);
    board.onFocus();
    await stage.seconds(1);
    return screen;
  }

  get save(): UserDataModel {
    const save = PlayerManager.instance?.userData;
    if (!save) throw new Error('There is no save.');
    return save;
  }

  /** Ids of all items on the board, in the warehouse and among the received items, sorted. */
  get ownedItemIds(): string[] {
    // Empty slots add nothing, and a received item with count 2 is listed twice. The sort compares
    // strings, so "10001" comes before "9".
    const { wareHouseDatas, vipWareHouseDatas, unclaimedItemData } = this.save.unclaimedData;
    return [
      ...this.items,
      ...[...vipWareHouseDatas, ...wareHouseDatas].flatMap(({ itemData }) => itemData?.itemId ?? []),
      ...unclaimedItemData.datas.flatMap(({ itemId, count }) => Array<string>(count).fill(itemId)),
    ].sort();
  }

  /** Ids of the items on the board. */
  get items(): string[] {
    return this.board.boardGrids.flatMap(({ item }) => item?.itemId ?? []);
  }

  get board(): GameBoard {
    const board = this.save.boardData?.gameBoard;
    if (!board) throw new Error('The save has no board.');
    return board;
  }

  /** Taps a visible button with this name. `index` selects one if several buttons have the name. */
  async tap(name: string, index = 0): Promise<void> {
    // Collects matches in the order of the tree walk, which is what `index` counts. Inactive nodes
    // are skipped and do not shift it.
    const found: Node[] = [];
    engine.root.walk((each) => {
      if (each.name === name && each.activeInHierarchy) found.push(each);
    });
    const node = found[index];
    if (!node) throw new Error(`There is no visible node "${name}" number ${index}.`);
    // Sends the event straight to the node instead of simulating a touch, so nodes lying above it
    // do not matter.
    node.emit('click');
    await this.stage.seconds(0.8);
  }

  private placeItems({ board = {}, warehouse = [], received = {} }: BoardItems): void {
    const { unclaimedData } = this.save;
    this.board.initBoardGrids(BoardSize);
    for (const [position, id] of Object.entries(board)) {
      const [x = 0, y = 0] = position.split(',').map(Number);
      // Grids are stored row by row: on a board 7 wide, "2,3" is index 2 + 3 * 7 = 23. Keep x
      // below the width, since a larger x counts into the next row. An index without a grid is
      // skipped.
      const grid = this.board.boardGrids[x + y * BoardSize.width];
      if (grid) grid.item = ItemFactory.createItem(id);
    }
    warehouse.forEach((id, index) => {
      const slot = this.warehouse.allWareObjects[index];
      // Ids beyond the last warehouse slot are dropped without an error.
      if (slot) slot.itemData = ItemFactory.createItem(id);
    });
    for (const [id, count] of Object.entries(received)) unclaimedData.unclaimedItemData.addItem(id, count);
  }
}

/** Registers a prefab, after the prefabs that it refers to. */
function addTemplate(stage: Stage, path: string, registeredPaths: Set<string>): void {
  const draft = drafts.get(path);
  if (!draft || registeredPaths.has(path)) return;
  // Marked before the recursion, so prefabs that refer to each other do not recurse forever.
  registeredPaths.add(path);
  for (const { kind, $asset } of compilePrefab(path, draft).assets)
    if (kind === 'prefab') addTemplate(stage, $asset, registeredPaths);
  // Comes last because `Stage.prefab` links just those prefabs that are registered by then.
  stage.prefab(path, draft);
}
