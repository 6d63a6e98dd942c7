import { BoardSize } from '#board/grid/BoardSizes';
import { BUBBLE_LIFETIME_SECONDS, BURST_BUBBLE_ITEM_ID, ItemState, ItemType } from '#board/items/ItemDefine';
import { givesStarItem, STAR_ITEM_ID } from '#board/rules/starGift';
import { list, number } from '../loadTables';
import { BoardItem } from './BoardItem';
import { dropsOf, levelOf, lineOf, pack, tables } from './world';

export interface Cell {
  readonly x: number;
  readonly y: number;
  item: BoardItem | undefined;
}
export interface FullCell extends Cell {
  item: BoardItem;
}

interface Bubble {
  readonly id: string;
  readonly cell: Cell;
  readonly bursts: number;
}

/** The part of `Player` that the board uses. */
interface Owner {
  readonly now: number;
  readonly level: number;
  /** Ids of the items that the current orders need. */
  readonly asked: readonly string[];
  random(): number;
  /** Remembers that the player has seen this item. */
  see(id: string): void;
  /** Adds an item to the received items, which wait for a free board cell. */
  receive(id: string): void;
}

const isBeside = (one: Cell, other: Cell): boolean => Math.abs(one.x - other.x) + Math.abs(one.y - other.y) === 1;
const isNear = (one: Cell, other: Cell): boolean => Math.abs(one.x - other.x) < 2 && Math.abs(one.y - other.y) < 2;
const distance = (one: Cell, other: Cell): number => (one.x - other.x) ** 2 + (one.y - other.y) ** 2;

/** Simulates the main board without a scene. */
export class Board {
  readonly cells: readonly Cell[] = Array.from({ length: BoardSize.width * BoardSize.height }, (_, i) => {
    return { x: i % BoardSize.width, y: Math.floor(i / BoardSize.width), item: undefined };
  });
  private bubbles: readonly Bubble[] = [];
  /**
   * Counters for the rows of `extraBornRules`, by which extra items appear. `done` is the number of items produced
   * since the last extra item. At `due`, the next extra item appears. Only items that cost energy count.
   */
  private readonly extras = new Map<string, { done: number; readonly due: number }>();

  constructor(private readonly owner: Owner) {
    for (const { grid, type, item } of tables.mainboards) {
      const state = Number(type);
      const [x, y] = list(grid).map(Number);
      const cell = this.cells.find((each) => each.x === x && each.y === y);
      if (!cell || !(state in ItemState)) continue;
      cell.item = new BoardItem(item);
      cell.item.state = state;
      if (cell.item.isOpen) cell.item.begin(owner.now);
      if (state !== ItemState.Invisible) owner.see(item);
    }
  }

  get emptyCells(): readonly Cell[] {
    return this.cells.filter(({ item }) => !item);
  }

  /** Cells with an item that can be moved. Locked and hidden items are left out. */
  get movableCells(): FullCell[] {
    return this.cells.filter((cell): cell is FullCell => cell.item?.isOpen === true);
  }

  clear(cell: Cell): void {
    cell.item = undefined;
  }

  /** Replaces the item of a cell. If the new item is a producer, it is empty. */
  replace(cell: Cell, id: string): void {
    cell.item = new BoardItem(id);
  }

  /**
   * Puts a new item on the empty cell nearest to `from`, but not on `from` itself. If there is none, adds the item to
   * the received items.
   */
  place(id: string, from: Cell): void {
    const free = this.emptyCells.filter((cell) => cell !== from);
    const [first, ...others] = free;
    if (!first) {
      this.owner.receive(id);
      return;
    }
    const nearest = others.reduce((best, cell) => (distance(best, from) < distance(cell, from) ? best : cell), first);
    nearest.item = new BoardItem(id);
    nearest.item.begin(this.owner.now);
    this.owner.see(id);
  }

  /** Refills producers and bursts bubbles after time has passed. */
  update(isNewDay: boolean): void {
    for (const { item } of this.cells) {
      if (!item) continue;
      if (isNewDay) item.refills = 0;
      item.update(this.owner.now);
    }
    const burst = this.bubbles.filter(({ bursts }) => bursts <= this.owner.now);
    this.bubbles = this.bubbles.filter(({ bursts }) => bursts > this.owner.now);
    for (const { cell } of burst) this.place(BURST_BUBBLE_ITEM_ID, cell);
  }

  canMerge(one: Cell, other: Cell): boolean {
    return (
      one !== other &&
      one.item !== undefined &&
      one.item.id === other.item?.id &&
      one.item.state !== ItemState.Invisible &&
      other.item.state !== ItemState.Invisible &&
      !one.item.isTop
    );
  }

  merge(from: FullCell, to: FullCell): BoardItem {
    const made = new BoardItem(from.item.row.mergeTarget);
    this.clear(from);
    to.item = made;
    made.begin(this.owner.now);
    this.owner.see(made.id);
    for (const { item } of this.cells.filter((cell) => isBeside(cell, to)))
      if (item?.state === ItemState.Invisible) item.state = ItemState.Sealed;
    if (givesStarItem({ lv: made.level, isCreator: made.type })) this.place(STAR_ITEM_ID, to);
    if (this.owner.level >= pack('storeLevel') && made.row.bubbleItems) this.blowBubble(made, to);
    this.dropFruit(from, to);
    return made;
  }

  private blowBubble({ id, level, row }: BoardItem, cell: Cell): void {
    const others = this.movableCells.filter((each) => each !== cell && each.item.row.ownchain === row.ownchain);
    const asked = this.owner.asked.filter((each) => lineOf(each) === row.ownchain);
    let chance = number(row.bubbleProb) + level * pack('bubbleForLevel') + asked.length * pack('bubbleForLine');
    if (others.some(({ item }) => item.id === id)) chance += pack('bubbleForTwin');
    if (!others.some(({ item }) => item.level >= level)) chance += pack('bubbleForLarger');
    if (asked.some((each) => levelOf(each) === level + 1)) chance += pack('bubbleForNext');
    if (this.owner.random() * 100 >= chance || this.bubbles.some((bubble) => bubble.id === row.bubbleItems)) return;
    this.bubbles = [...this.bubbles, { id: row.bubbleItems, cell, bursts: this.owner.now + BUBBLE_LIFETIME_SECONDS }];
  }

  /** Draws the id of the next item of a producer, by the weights of the tables. */
  draw(producer: BoardItem): string {
    const drops = dropsOf(producer.id);
    let left = Math.floor(this.owner.random() * (drops.reduce((sum, { weight }) => sum + weight, 0) + 1));
    for (const { id, weight } of drops) {
      left -= weight;
      if (left <= 0) return id;
    }
    return drops[0]?.id ?? '';
  }

  /** Draws the next item of the producer, and places it. */
  produce(cell: FullCell): void {
    const { item } = cell;
    item.store--;
    const id = this.draw(item);
    if (item.is(ItemType.DisappearProduce) && !item.store) this.clear(cell);
    else item.recover(this.owner.now);
    this.place(id, cell);
    if (item.energy) this.giveExtras(cell);
  }

  private giveExtras(cell: Cell): void {
    for (const { id, level, activity, targetItems } of tables.extraBornRules) {
      if (this.owner.level < number(level) || activity !== '0') continue;
      const [what = '', least, most] = targetItems.split('_');
      const spread = number(most) - number(least) + 1;
      const count = this.extras.get(id) ?? {
        done: 0,
        due: number(least) + Math.floor(this.owner.random() * spread),
      };
      this.extras.set(id, count);
      if (++count.done < count.due) continue;
      this.place(what, cell);
      this.extras.delete(id);
    }
  }

  /** Lets automatic producers near the changed cells drop items on the empty cells around them. */
  dropFruit(...changed: readonly Cell[]): void {
    for (const tree of new Set(changed.flatMap((cell) => this.cells.filter((each) => isNear(each, cell))))) {
      const { item } = tree;
      if (!item?.isOpen || !item.is(ItemType.AutoProduce)) continue;
      const emptyCount = this.emptyCells.filter((cell) => isNear(cell, tree)).length;
      for (let i = 0; i < emptyCount && item.store; i++) {
        item.store--;
        this.place(this.draw(item), tree);
        item.recover(this.owner.now);
      }
    }
  }
}
