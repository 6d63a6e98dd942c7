/*
 * Builds a merge board for headless use. `openBoard` fills the config tables, registers the
 * board's prefabs with a new `Stage`, puts the wanted items into a `MainBoardData` and then shows
 * this data through a `PlainBoard`. The order counts: the tables are filled before `putItem`
 * creates items, and the items lie in their grids before the board's first `refresh`. Pictures
 * come from `BlankAtlas`, so no real atlas is loaded.
 */
import { MainBoardData } from '#board/data/MainBoardData';
import { BoardSize } from '#board/grid/BoardSizes';
import { ItemState } from '#board/items/ItemDefine';
import { ItemFactory } from '#board/items/ItemFactory';
import { ItemHelper } from '#board/items/ItemHelper';
import { MergeItemModel, MergelineModel, PackModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { SpriteAtlas, type SpriteFrame } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import type { NodeDraft } from '#engine/prefab/builder';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { PlainBoard } from './PlainBoard';
import { blankFrame, Stage } from './Stage';

const GAME_BOARD = 'gameassets/-views/board-2/game_board';
const modules = import.meta.glob<{ readonly default: NodeDraft }>(
  '../../../content/prefabs/gameassets/-views/board-2/game_board/**/*.ts',
  { eager: true },
);
/** An atlas that has an empty picture for every name. */
export class BlankAtlas extends SpriteAtlas {
  /**
   * Keeps each created frame, so that asking for the same name again returns the same object.
   */
  private readonly createdFrames = new Map<string, SpriteFrame>();

  constructor(path: string) {
    // The map of frames can stay empty, because `getSpriteFrame` creates them on demand.
    super(path, new Map());
  }

  override getSpriteFrame(name: string): SpriteFrame {
    const frame = this.createdFrames.get(name) ?? blankFrame(name);
    this.createdFrames.set(name, frame);
    return frame;
  }
}

export interface BoardOnStage {
  readonly stage: Stage;
  readonly board: PlainBoard;
  readonly data: MainBoardData;
}

/** Fills the tables that a board needs. By default, the given items belong to one item line. */
export function fillBoardTables(rows: readonly Partial<MergeItemModel>[]): void {
  fillSaveTables();
  // `...row` comes last, so a given column replaces its default. A row with only the id "10001"
  // gets the icon "item_line_10001" and level 1 in line "9".
  fillTable(
    MergeItemModel,
    rows.map((row) => ({ iconRes: `item_line_${row.id}`, ownchain: '9', lv: 1, mergeTarget: '0', ...row })),
  );
  // The id must match the default `ownchain` above.
  fillTable(MergelineModel, [{ id: '9', Maxlv: 2 }]);
  fillTable(PackModel, []);
}

/**
 * Shows a board. `items` contains item ids by board position, such as `{ "2,3": "10001" }`. A "?" after the id covers
 * the item with a box, a "!" with ice.
 */
export async function openBoard(
  rows: readonly Partial<MergeItemModel>[],
  items: Readonly<Record<string, string>>,
): Promise<BoardOnStage> {
  const stage = new Stage();
  fillBoardTables(rows);
  stage.entry.addManager(PlayerManager);
  const assets = stage.entry.getManager(AssetsManager);
  // Must happen before the prefab is loaded below, so that atlases requested from then on are
  // blank.
  if (assets) assets.loadAtlasAsync = async (path) => new BlankAtlas(path);
  const templates = Object.entries(modules).map(([file, { default: draft }]) => {
    // Cuts off the relative folders in front and the ".ts" at the end, which leaves a path such as
    // "gameassets/-views/board-2/game_board/prefabs/game_board".
    const path = file.slice(file.indexOf(GAME_BOARD), -3);
    return { path, draft };
  });
  // Registers the board last, because it refers to other prefabs.
  templates.sort((a, b) => Number(a.path.endsWith('/game_board')) - Number(b.path.endsWith('/game_board')));
  for (const { path, draft } of templates) stage.prefab(path, draft);
  const template = await assets?.loadPrefabAsync(`${GAME_BOARD}/prefabs/game_board`);
  if (!template) throw new Error('There is no template for the board.');
  const data = new MainBoardData();
  data.gameBoard.initBoardGrids(BoardSize);
  for (const [position, id] of Object.entries(items)) {
    // "2,3" becomes x = 2 and y = 3. A missing coordinate counts as 0.
    const [x = 0, y = 0] = position.split(',').map(Number);
    putItem(data, { x, y }, id);
  }
  const node = instantiate(template);
  engine.root.addChild(node);
  const board = new PlainBoard(node, data);
  board.refresh();
  await stage.frames(2);
  return { stage, board, data };
}

export function putItem(data: MainBoardData, vector: { x: number; y: number }, id: string): void {
  // The grids are stored row by row, so x = 2, y = 3 is the grid at index 2 + 3 * width.
  const grid = data.gameBoard.boardGrids[vector.x + vector.y * BoardSize.width];
  // The factory gets the bare id: "10001?" becomes "10001". The mark is read from `id` further
  // down.
  const item = ItemFactory.createItem(id.replace(/[?!]/, ''));
  if (!grid || !item) throw new Error(`No item ${id} can lie at ${vector.x},${vector.y}.`);
  if (id.endsWith('?')) item.state = ItemState.Invisible;
  if (id.endsWith('!')) item.state = ItemState.Sealed;
  // Runs after the state is set, so that it sees whether the item is covered.
  ItemHelper.handleMergeItemInitialState(item);
  grid.item = item;
}
