import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { AutoProduceItem } from '#board/items/AutoProduceItem';
import type { BaseItem } from '#board/items/BaseItem';
import { CustomBoxItem } from '#board/items/CustomBoxItem';
import { DragResult, ItemType } from '#board/items/ItemDefine';
import { itemConfigForId } from '#board/items/itemRows';
import { BoardController } from '#board/registry/BoardController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { MergeItemModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { BURST_BUBBLE_ITEM } from '../soak/BoardActions';
import type { Amounts } from './ResourceCounter';
import type { Order } from './readScreen';

/** Types of items that a single tap never uses up. */
const LASTING_TYPES: readonly (ItemType | undefined)[] = [ItemType.Merge, ItemType.TapProduce, ItemType.AutoProduce];
const HARMLESS_DRAGS: readonly DragResult[] = [DragResult.None, DragResult.Reset, DragResult.Switch];
/** Types of bonus items that can appear when the player merges or produces items. */
const BONUS_TYPES: readonly ItemType[] = [ItemType.Resource, ItemType.DisappearProduce];
const isBonusLine = (line: string): boolean =>
  MergeItemModel.modelsArray.some(({ ownchain, isCreator }) => ownchain === line && BONUS_TYPES.includes(isCreator));
/** Currencies to check. Energy is left out, because it also refills by itself. */
const CURRENCIES = [ResourceType.Diamond, ResourceType.Star];

/**
 * Counts the player's items and currencies before and after touches on the main board. Losses and new items are faults,
 * unless a touch or an automatic producer explains them. Gained currencies are not checked.
 */
export class InventoryCheck {
  private readonly before = countInventory();
  /** How much each item line may lose, in items of the lowest level. */
  private readonly allowedLosses = new Map<string, number>();
  /** Ids of the orders whose items are already in `allowedLosses`, because an order takes its items only once. */
  private readonly notedOrderIds = new Set<string>();
  /** Names of item lines in which new items are no fault. */
  private readonly allowedGains = new Set<string>();
  /** True if a touch may have handed in an order. The reward of the order can be any item. */
  private hasOrderReward = false;
  private mayGetBonus = false;
  /** Diamonds that may be spent without a fault. */
  private agreedPrice = 0;
  private chest: CustomBoxItem | undefined;

  /**
   * Call this before a finger touches a button, because the button may move away afterwards. `isHasty` is true if the
   * button may have appeared too late for the player to see it.
   */
  noteTouchStart(place: Point, isHasty: boolean): void {
    const board = BoardController.getCurBoard();
    const top = engine.touches.topNodeAt(place);
    if (board && top && !board.boundNode.isAncestorOf(top)) this.noteButton(buttonOf(top), board, isHasty);
  }

  /** Call this before a finger is lifted from an item that it taps. */
  noteTap(place: Point): void {
    const board = BoardController.getCurBoard();
    const top = engine.touches.topNodeAt(place);
    if (board && top && board.boundNode.isAncestorOf(top)) this.noteItemTap(gridAt(board, place)?.item);
  }

  /** Call this before a finger drops an item at `to`. `from` is the point at which the finger has picked it up. */
  noteDrop(from: Point, to: Point): void {
    const board = BoardController.getCurBoard();
    if (!board) return;
    const cells = [gridAt(board, from), gridAt(board, to)] as const;
    const result = board.rules.drag.predictDragResult(...cells);
    if (HARMLESS_DRAGS.includes(result)) return;
    this.mayGetBonus = true;
    for (const cell of cells) {
      const id = cell?.item?.itemId;
      this.allowedGains.add(lineOf(id));
      // A merge is no loss: the new item counts as much as the two old ones.
      if (result !== DragResult.Merge) this.allowLoss(id);
    }
  }

  /** Call this when the player decides to hand in an order. Allows the loss of the items of all ready orders. */
  noteOrder(): void {
    this.hasOrderReward = true;
    for (const { id, ready, wants } of inspection.state().orders as readonly Order[]) {
      if (!ready || this.notedOrderIds.has(id)) continue;
      this.notedOrderIds.add(id);
      for (const itemId of wants) this.allowLoss(itemId);
    }
  }

  get faults(): string[] {
    const after = countInventory();
    const changes = (part: keyof Inventory) =>
      [...new Set([...Object.keys(this.before[part]), ...Object.keys(after[part])])].map((name) => {
        const [had = 0, has = 0] = [this.before[part][name], after[part][name]];
        return { name, gain: has - had, text: `${name}: ${had} became ${has}` };
      });
    const automaticLines = findAutomaticLines();
    const lines = changes('items');
    const lostLines = lines.filter(({ name, gain }) => -gain > (this.allowedLosses.get(name) ?? 0));
    const allowedGains = (line: string) =>
      this.allowedGains.has(line) || automaticLines.has(line) || (this.mayGetBonus && isBonusLine(line));
    const gainedLines = lines.filter(({ name, gain }) => gain > 0 && !this.hasOrderReward && !allowedGains(name));
    const spentCurrencies = changes('currencies').filter(
      ({ name, gain }) => -gain > (name === 'Diamond' ? this.agreedPrice : 0),
    );
    return [
      ...lostLines.map(({ text }) => `lost of line ${text}`),
      ...gainedLines.map(({ text }) => `doubled of line ${text}`),
      ...spentCurrencies.map(({ text }) => `paid unasked, ${text}`),
      ...this.chestFaults(lines.filter(({ gain }) => gain > 0).map(({ name }) => name)),
    ];
  }

  /** Checks that the chest is gone if one of its items has appeared, and that it is still there if none has. */
  private chestFaults(grown: readonly string[]): string[] {
    const { chest } = this;
    if (!chest) return [];
    const isThere = boardCells(readSave()).some(({ item }) => item === chest);
    const hasGiven = chest.selectedItems.some((id) => grown.includes(lineOf(id)));
    if (isThere === !hasGiven) return [];
    return [
      `the chest ${chest.itemId} ${isThere ? 'has given, and is still there' : 'is gone, and has given nothing'}`,
    ];
  }

  private noteItemTap(item: BaseItem | undefined): void {
    if (!item?.itemConfig || item.isFrozen) return;
    const { isCreator, createData, id, vanishMatrix } = item.itemConfig;
    if (!LASTING_TYPES.includes(isCreator) && isCreator !== ItemType.CustomBox) this.allowLoss(id);
    if (isCreator !== ItemType.Merge) this.mayGetBonus = true;
    for (const drop of createData) this.allowedGains.add(lineOf(drop.split('_')[0]));
    if (vanishMatrix) this.allowedGains.add(lineOf(vanishMatrix));
    // If an order needs the item, a second tap on it can hand in the order.
    if (item.taskNeed) this.noteOrder();
  }

  private noteButton(button: Node | undefined, board: GameBoardView, isHasty: boolean): void {
    if (button?.name === 'task_complete') this.noteOrder();
    if (button?.path.includes('/custom_box_view/') && button.name === 'ok_btn') {
      const chest: unknown = Reflect.get(Entry.getController('CustomBoxViewController')?.getView() ?? {}, 'chest');
      if (chest instanceof CustomBoxItem) this.noteChestChoice(chest);
    }
    if (!button?.name.startsWith('operate_btn') || isHasty) return;
    this.allowLoss(board.selectBoardGrid?.item?.itemId);
    const cost = button.find('cost')?.getComponent(Label);
    this.agreedPrice += Number(cost?.text) || 0;
    for (const { item } of board.boardData.gameBubbles) this.allowedGains.add(lineOf(item.itemId));
  }

  private noteChestChoice(chest: CustomBoxItem): void {
    this.chest = chest;
    this.allowLoss(chest.itemId);
    for (const id of chest.selectedItems) this.allowedGains.add(lineOf(id));
  }

  private allowLoss(id: string | undefined): void {
    const line = lineOf(id);
    this.allowedLosses.set(line, (this.allowedLosses.get(line) ?? 0) + countSmallestItems(id));
  }
}

/** Returns the nearest button: the node itself or one of its ancestors. */
export function buttonOf(top: Node): Node | undefined {
  for (let node: Node | undefined = top; node; node = node.parent) if (node.getComponent(Button)) return node;
  return undefined;
}

interface Inventory {
  /** Amounts by item line, counted in items of the lowest level, because a merge does not change this number. */
  readonly items: Amounts;
  readonly currencies: Amounts;
}

function countInventory(): Inventory {
  const save = readSave();
  const { wareHouseDatas, vipWareHouseDatas, unclaimedItemData } = save.unclaimedData;
  const items: Record<string, number> = {};
  const add = (id: string | undefined, count = 1) => {
    if (id && id !== BURST_BUBBLE_ITEM) items[lineOf(id)] = (items[lineOf(id)] ?? 0) + countSmallestItems(id) * count;
  };
  for (const { item } of boardCells(save)) add(item?.itemId);
  for (const { itemData } of [...wareHouseDatas, ...vipWareHouseDatas]) add(itemData?.itemId);
  for (const { itemId, count } of unclaimedItemData.datas) add(itemId, count);
  const currencies = CURRENCIES.map((type) => [ResourceType[type], save.resData.getResourceByType(type)] as const);
  return { items, currencies: Object.fromEntries(currencies) };
}

function readSave(): UserDataModel {
  const save = PlayerManager.instance?.userData;
  if (!save) throw new Error('The game has no save yet.');
  return save;
}

const boardCells = (save: UserDataModel): readonly GameBoardGrid[] => save.boardData?.gameBoard.boardGrids ?? [];
const gridAt = (board: GameBoardView, place: Point): GameBoardGrid | undefined =>
  board.gameBoard.touchTest(board.convertWorldPositionToLocal(place));
const lineOf = (id: string | undefined): string => itemConfigForId(id ?? '')?.ownchain ?? '';
const countSmallestItems = (id: string | undefined): number => 2 ** ((itemConfigForId(id ?? '')?.lv ?? 1) - 1);

/** Returns the item lines that automatic producers on the board can create. */
function findAutomaticLines(): ReadonlySet<string> {
  const producers = boardCells(readSave()).flatMap(({ item }) => (item instanceof AutoProduceItem ? item : []));
  return new Set(
    producers.flatMap(({ itemConfig }) => itemConfig?.createData.map((drop) => lineOf(drop.split('_')[0])) ?? []),
  );
}
