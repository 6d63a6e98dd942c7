import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ItemType } from '#board/items/ItemDefine';
import { ItemHelper } from '#board/items/ItemHelper';
import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { RedDot } from '#common/redDots/RedDot';
import { PlayerManager } from '#data/PlayerManager';
import { Button } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import type { BoardType } from '#framework/BoardType';

/** An item that can be seen, in the middle of its cell. */
export interface SeenItem extends Point {
  readonly id: string;
  /** Still in its web: things can only be merged into it. */
  readonly sealed: boolean;
  readonly line: string;
  /** The lines of what it gives when it is tapped. */
  readonly gives: readonly string[];
  /** There is a next one of its line. */
  readonly merges: boolean;
  readonly kind: ItemType;
  readonly level: number;
}

export interface SeenButton extends Point {
  readonly name: string;
  readonly path: string;
}

/** A button that a finger reaches: nothing lies over its middle. */
export interface OpenButton extends SeenButton {
  /** A red dot shows on it. */
  readonly hasRedDot: boolean;
}

export interface Order {
  readonly wants: readonly string[];
  /** The lines that it needs something of. */
  readonly lines: readonly string[];
  readonly ready: boolean;
}

/** What a player sees of the running game; places are those of the world, or whatever `place` makes of them. */
export interface ScreenState {
  /** The topmost last. */
  readonly buttons: readonly SeenButton[];
  /** Where the guide's hand points. */
  readonly hand: Point | undefined;
  readonly guide: string | undefined;
  /** The board in front; none in a room. */
  readonly board: BoardType | undefined;
  readonly items: readonly SeenItem[];
  /** Empty cells. */
  readonly freeCells: number;
  readonly orders: readonly Order[];
  /** What the board in front spends. */
  readonly energy: number;
  readonly stars: number;
  readonly level: number;
}

/** A red dot may stand out of its button so far. */
const RED_DOT_DISTANCE = 12;

const lineOf = (id = ''): string => ItemHelper.itemConfigForId(id)?.ownchain ?? '';

export function readScreen(place: (world: Point) => Point = (world) => world): ScreenState {
  const buttons: SeenButton[] = [];
  let hand: Point | undefined;
  engine.root.walk((node) => {
    if (!node.activeInHierarchy) return false;
    if (node.name === 'hand') hand = place(node.worldPosition);
    if (node.getComponent(Button)?.interactable) {
      buttons.push({ name: node.name, path: node.path, ...place(node.worldBounds.center) });
    }
    return true;
  });
  const state = inspection.state();
  const current = BoardController.getCurBoard();
  const board = current?.isActive() ? current : undefined;
  const readCell = ({ item, center }: GameBoardGrid): SeenItem[] => {
    if (!board || !item?.itemId || item.isInvisible) return [];
    const row = ItemHelper.itemConfigForId(item.itemId);
    return [
      {
        id: item.itemId,
        sealed: item.isFrozen,
        line: lineOf(item.itemId),
        gives: row?.createData.map((drop) => lineOf(drop.split('_')[0])) ?? [],
        merges: Boolean(row && row.mergeTarget !== '0'),
        kind: row?.isCreator ?? ItemType.Merge,
        level: row?.lv ?? 0,
        ...place(board.toWorld(center)),
      },
    ];
  };
  return {
    buttons,
    hand,
    board: board?.boardData.boardType,
    items: board?.gameBoard.boardGrids.flatMap(readCell) ?? [],
    freeCells: board?.gameBoard.validGridCount ?? 0,
    guide: state.guide as string | undefined,
    orders: ((state.orders ?? []) as Order[]).map((order) => ({ ...order, lines: order.wants.map(lineOf) })),
    energy: PlayerManager.instance?.userResData.getResourceByType(BoardFuncHelper.powerType) ?? 0,
    stars: Number(state.stars ?? 0),
    level: Number(state.level ?? 0),
  };
}

/** What can be tapped now, the topmost last: on the screen, and nothing lies over it. */
export function openButtons(): OpenButton[] {
  const found: Node[] = [];
  const dots: Point[] = [];
  engine.root.walk((node) => {
    if (!node.activeInHierarchy) return false;
    if (node.getComponent(RedDot)) dots.push(node.worldBounds.center);
    if (node.getComponent(Button)?.interactable) found.push(node);
    return true;
  });
  const screen = engine.screen.visibleSize;
  const isOnScreen = ({ x, y }: Point) => x >= 0 && x <= screen.width && y >= 0 && y <= screen.height;
  return found.flatMap((node) => {
    const { center, width, height } = node.worldBounds;
    if (!isOnScreen(center)) return [];
    const top = engine.touches.top(center);
    if (!top || !(top === node || node.isAncestorOf(top))) return [];
    const isOn = ({ x, y }: Point) =>
      Math.abs(x - center.x) < width / 2 + RED_DOT_DISTANCE && Math.abs(y - center.y) < height / 2 + RED_DOT_DISTANCE;
    return [{ name: node.name, path: node.path, ...center, hasRedDot: dots.some(isOn) }];
  });
}
