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
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { BURST } from '../soak/BoardActions';
import type { Amounts } from './ResourceCounter';
import type { Order } from './readScreen';

/** A tap leaves these as they are; others may be used up by it. */
const LASTING: readonly (ItemType | undefined)[] = [ItemType.Merge, ItemType.TapProduce, ItemType.AutoProduce];
const HARMLESS: readonly DragResult[] = [DragResult.None, DragResult.Reset, DragResult.Switch];
/** What the game itself puts beside the things that are made. */
const PRESENTS: readonly ItemType[] = [ItemType.Resource, ItemType.DisappearProduce];
const isPresent = (line: string): boolean =>
  MergeItemModel.modelsArray.some(({ ownchain, isCreator }) => ownchain === line && PRESENTS.includes(isCreator));
/** Energy also comes back by itself. */
const PURSES = [ResourceType.Diamond, ResourceType.Star];

/**
 * Counts all that a player has, before and after some touches on the main board. Each of them may take what it is made
 * for; whatever else is gone, has come or was paid meanwhile is a fault.
 */
export class Reckoning {
  private readonly before = belongings();
  /** So much of a line may go. */
  private readonly goes = new Map<string, number>();
  /** More of these lines may come. */
  private readonly comes = new Set<string>();
  /** An order pays in anything, makers and merges bring a present at times. */
  private isPaid = false;
  private hasPresents = false;
  /** The diamonds that somebody has agreed to pay. */
  private price = 0;
  private chest: CustomBoxItem | undefined;

  /** Before a finger lands on a button, which may slide away beneath it. What a hasty one meets there was not meant. */
  land(place: Point, isHasty: boolean): void {
    const board = BoardController.getCurBoard();
    const top = engine.touches.top(place);
    if (board && top && !board.boundNode.isAncestorOf(top)) this.press(buttonOf(top), board, isHasty);
  }

  /** Before a finger leaves a thing. */
  tap(place: Point): void {
    const board = BoardController.getCurBoard();
    const top = engine.touches.top(place);
    if (board && top && board.boundNode.isAncestorOf(top)) this.tapThing(gridAt(board, place)?.item);
  }

  /** Before a finger drops there what it has lifted here. */
  drop(from: Point, to: Point): void {
    const board = BoardController.getCurBoard();
    if (!board) return;
    const cells = [gridAt(board, from), gridAt(board, to)] as const;
    const result = board.rules.drag.predictDragResult(...cells);
    if (HARMLESS.includes(result)) return;
    this.hasPresents = true;
    for (const cell of cells) {
      const id = cell?.item?.itemId;
      this.comes.add(lineOf(id));
      // A merge leaves as much as there was, or more.
      if (result !== DragResult.Merge) this.mayGo(id);
    }
  }

  get faults(): string[] {
    const after = belongings();
    const changes = (part: keyof Belongings) =>
      [...new Set([...Object.keys(this.before[part]), ...Object.keys(after[part])])].map((name) => {
        const [had = 0, has = 0] = [this.before[part][name], after[part][name]];
        return { name, gain: has - had, text: `${name}: ${had} became ${has}` };
      });
    const byItself = givenByItself();
    const lines = changes('things');
    const lost = lines.filter(({ name, gain }) => -gain > (this.goes.get(name) ?? 0));
    const comes = (line: string) => this.comes.has(line) || byItself.has(line) || (this.hasPresents && isPresent(line));
    const doubled = lines.filter(({ name, gain }) => gain > 0 && !this.isPaid && !comes(name));
    const paid = changes('purses').filter(({ name, gain }) => -gain > (name === 'Diamond' ? this.price : 0));
    return [
      ...lost.map(({ text }) => `lost of line ${text}`),
      ...doubled.map(({ text }) => `doubled of line ${text}`),
      ...paid.map(({ text }) => `paid unasked, ${text}`),
      ...this.chestFaults(lines.filter(({ gain }) => gain > 0).map(({ name }) => name)),
    ];
  }

  /** It goes, and one of its offers comes. */
  private chestFaults(grown: readonly string[]): string[] {
    const { chest } = this;
    if (!chest) return [];
    const isThere = boardOf(saveNow()).some(({ item }) => item === chest);
    const hasGiven = chest.selectedItems.some((id) => grown.includes(lineOf(id)));
    if (isThere === !hasGiven) return [];
    return [
      `the chest ${chest.itemId} ${isThere ? 'has given, and is still there' : 'is gone, and has given nothing'}`,
    ];
  }

  private tapThing(item: BaseItem | undefined): void {
    if (!item?.itemConfig || item.isFrozen) return;
    const { isCreator, createData, id, vanishMatrix } = item.itemConfig;
    if (!LASTING.includes(isCreator) && isCreator !== ItemType.CustomBox) this.mayGo(id);
    if (isCreator !== ItemType.Merge) this.hasPresents = true;
    for (const drop of createData) this.comes.add(lineOf(drop.split('_')[0]));
    if (vanishMatrix) this.comes.add(lineOf(vanishMatrix));
    // A second tap gives it to the order.
    if (item.taskNeed) this.handIn();
  }

  private press(button: Node | undefined, board: GameBoardView, isHasty: boolean): void {
    if (button?.name === 'task_complete') this.handIn();
    if (button?.path.includes('/custom_box_view/') && button.name === 'ok_btn') {
      const chest: unknown = Reflect.get(Entry.getController('CustomBoxViewController')?.getView() ?? {}, 'chest');
      if (chest instanceof CustomBoxItem) this.choose(chest);
    }
    if (!button?.name.startsWith('operate_btn') || isHasty) return;
    this.mayGo(board.selectBoardGrid?.item?.itemId);
    const cost = button.find('cost')?.getComponent(Label);
    this.price += Number(cost?.text) || 0;
    for (const { item } of board.boardData.gameBubbles) this.comes.add(lineOf(item.itemId));
  }

  private choose(chest: CustomBoxItem): void {
    this.chest = chest;
    this.mayGo(chest.itemId);
    for (const id of chest.selectedItems) this.comes.add(lineOf(id));
  }

  private handIn(): void {
    this.isPaid = true;
    const orders = inspection.state().orders as readonly Order[];
    for (const id of orders.filter(({ ready }) => ready).flatMap(({ wants }) => wants)) this.mayGo(id);
  }

  private mayGo(id: string | undefined): void {
    const line = lineOf(id);
    this.goes.set(line, (this.goes.get(line) ?? 0) + worthOf(id));
  }
}

/** The node with the button that a finger meets there. */
export function buttonOf(top: Node): Node | undefined {
  for (let node: Node | undefined = top; node; node = node.parent) if (node.getComponent(Button)) return node;
  return undefined;
}

interface Belongings {
  /** In smallest things, by line: a merge keeps the sum. */
  readonly things: Amounts;
  readonly purses: Amounts;
}

function belongings(): Belongings {
  const save = saveNow();
  const { wareHouseDatas, vipWareHouseDatas, unclaimedItemData } = save.unclaimedData;
  const things: Record<string, number> = {};
  const add = (id: string | undefined, count = 1) => {
    if (id && id !== BURST) things[lineOf(id)] = (things[lineOf(id)] ?? 0) + worthOf(id) * count;
  };
  for (const { item } of boardOf(save)) add(item?.itemId);
  for (const { itemData } of [...wareHouseDatas, ...vipWareHouseDatas]) add(itemData?.itemId);
  for (const { itemId, count } of unclaimedItemData.datas) add(itemId, count);
  const purses = PURSES.map((type) => [ResourceType[type], save.resData.getResourceByType(type)] as const);
  return { things, purses: Object.fromEntries(purses) };
}

function saveNow(): UserDataModel {
  const save = PlayerManager.instance?.userData;
  if (!save) throw new Error('The game has no save yet.');
  return save;
}

const boardOf = (save: UserDataModel): readonly GameBoardGrid[] => save.boardData?.gameBoard.boardGrids ?? [];
const gridAt = (board: GameBoardView, place: Point): GameBoardGrid | undefined =>
  board.gameBoard.touchTest(board.convertWorldPositionToLocal(place));
const lineOf = (id: string | undefined): string => itemConfigForId(id ?? '')?.ownchain ?? '';
const worthOf = (id: string | undefined): number => 2 ** ((itemConfigForId(id ?? '')?.lv ?? 1) - 1);

/** What comes without a touch. */
function givenByItself(): ReadonlySet<string> {
  const makers = boardOf(saveNow()).flatMap(({ item }) => (item instanceof AutoProduceItem ? item : []));
  return new Set(
    makers.flatMap(({ itemConfig }) => itemConfig?.createData.map((drop) => lineOf(drop.split('_')[0])) ?? []),
  );
}
