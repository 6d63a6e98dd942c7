import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ItemType } from '#board/items/ItemDefine';
import { ItemHelper } from '#board/items/ItemHelper';
import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { RedDot } from '#common/redDots/RedDot';
import { PlayerManager } from '#data/PlayerManager';
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import type { BoardType } from '#framework/constants/BoardType';

/** A visible item, with the position of its board cell. */
export interface SeenItem extends Point {
  readonly id: string;
  /** True if the item is under ice. It can't be moved, but the same item can be dropped on it to merge both. */
  readonly sealed: boolean;
  readonly line: string;
  /** Item lines that this item can give. */
  readonly gives: readonly string[];
  /** True if two of these items can be merged. */
  readonly merges: boolean;
  readonly kind: ItemType;
  readonly level: number;
}

export interface SeenButton extends Point {
  readonly name: string;
  readonly path: string;
}

/** A button whose center can be touched, because no other node covers it. */
export interface OpenButton extends SeenButton {
  readonly hasRedDot: boolean;
  /** Price for real money on the button, such as "￥6". undefined if it shows none. */
  readonly price?: string | undefined;
}

export interface Order {
  readonly id: string;
  readonly wants: readonly string[];
  /** Item lines of the items that the order needs. */
  readonly lines: readonly string[];
  readonly ready: boolean;
}

/**
 * What the player sees of the game. Positions are in world coordinates by default. The argument `place` of `readScreen`
 * can convert them.
 */
export interface ScreenState {
  /** The last button is the one on top. */
  readonly buttons: readonly SeenButton[];
  /** Position of the tutorial's hand. */
  readonly hand: Point | undefined;
  readonly guide: string | undefined;
  readonly board: BoardType | undefined;
  readonly items: readonly SeenItem[];
  readonly freeCells: number;
  readonly orders: readonly Order[];
  /** Amount of energy for the current board. The kitchen of the cooking contest has its own kind of energy. */
  readonly energy: number;
  readonly stars: number;
  readonly level: number;
}

/** A red dot belongs to a button if it is less than this many design units outside it. */
const RED_DOT_DISTANCE = 12;
const PRICE = /^￥ ?\d/;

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

/** Returns the buttons on the screen that can be tapped now. The last button is the one on top. */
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
    const top = engine.touches.topNodeAt(center);
    if (!top || !(top === node || node.isAncestorOf(top))) return [];
    const isOn = ({ x, y }: Point) =>
      Math.abs(x - center.x) < width / 2 + RED_DOT_DISTANCE && Math.abs(y - center.y) < height / 2 + RED_DOT_DISTANCE;
    return [{ name: node.name, path: node.path, ...center, hasRedDot: dots.some(isOn), price: readPrice(node) }];
  });
}

function readPrice(button: Node): string | undefined {
  let price: string | undefined;
  button.walk((node) => {
    const { text = '' } = node.getComponent(Label) ?? {};
    if (node.activeInHierarchy && PRICE.test(text)) price = text;
    return node.activeInHierarchy;
  });
  return price;
}
