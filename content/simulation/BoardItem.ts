import { ItemState, ItemType, MAX_RECOVER_INCREASE_COUNT } from '#board/items/ItemDefine';
import { number } from '../loadTables';
import { type Item, itemOf } from './world';

const REFILLING_TYPES = [
  ItemType.TapProduce,
  ItemType.AutoProduce,
  ItemType.DisappearProduce,
  ItemType.LegacyDisappearProduce,
  ItemType.LegacyDisappearAutoProduce,
];

/** An item on the simulated board. `store` is the number of items left in a producer. */
export class BoardItem {
  readonly row: Item;
  readonly type: ItemType;
  readonly level: number;
  /** True if the item is the last one of its line. */
  readonly isTop: boolean;
  state = ItemState.Normal;
  store = 0;
  /** Game time in seconds of the next refill. 0 if no refill is running. */
  readyAt = 0;
  /** How often the producer was filled today, up to a maximum. Some producers refill more slowly after each time. */
  refills = 0;
  wasFilled = false;

  constructor(readonly id: string) {
    this.row = itemOf(id);
    this.type = Number(this.row.isCreator);
    this.level = number(this.row.lv);
    this.isTop = this.row.mergeTarget === '0';
  }

  is(...types: readonly ItemType[]): boolean {
    return types.includes(this.type);
  }

  /** True for producers, including boxes of the type `BoxProduce`. */
  get produces(): boolean {
    return REFILLING_TYPES.includes(this.type) || this.type === ItemType.BoxProduce;
  }

  get isOpen(): boolean {
    return this.state === ItemState.Normal;
  }

  get energy(): number {
    return number(this.row.energyUse);
  }

  private get capacity(): number {
    return number(this.row.outPut) * number(this.row.storeNum);
  }

  get refillSeconds(): number {
    return number(this.row.cdTime) + this.refills * number(this.row.cdupTime);
  }

  /**
   * Fills a new producer as its table row says, and starts the next refill if it is not full. Does nothing for boxes
   * and other items.
   */
  begin(now: number): void {
    if (!REFILLING_TYPES.includes(this.type)) return;
    const rounds = { 1: number(this.row.storeNum), 2: 1 }[this.row.mergeState] ?? 0;
    if (!this.store) for (let i = 0; i < rounds; i++) this.fill();
    this.recover(now);
  }

  recover(now: number): void {
    const isSpent = this.is(ItemType.DisappearProduce) && this.wasFilled;
    if (!this.readyAt && this.store < this.capacity && !isSpent) this.readyAt = now + this.refillSeconds;
  }

  /** Adds the refills that have ended until `now`. */
  update(now: number): void {
    while (this.readyAt && this.readyAt <= now) {
      const at = this.readyAt;
      this.fill();
      this.readyAt = this.store < this.capacity ? at + this.refillSeconds : 0;
    }
  }

  private fill(): void {
    this.store = Math.min(this.capacity, this.store + number(this.row.outPut));
    this.refills = Math.min(MAX_RECOVER_INCREASE_COUNT, this.refills + 1);
    this.wasFilled = true;
  }
}
