import { create } from '@bufbuild/protobuf';
import { BehaviorSubject } from 'rxjs';
import { LittleBoardItemModel } from '#config/generated/models';
import { type Point, Rect, type Size, ZERO } from '#engine/math';
import { BaseData } from '#framework/hooks/BaseData';
import * as pb from '#schema/pb';
import { AutoProduceItem } from '../items/AutoProduceItem';
import type { BaseItem } from '../items/BaseItem';
import { BoxProduceItem } from '../items/BoxProduceItem';
import { CollectItem } from '../items/CollectItem';
import { ConsumeItem } from '../items/ConsumeItem';
import { CustomBoxItem } from '../items/CustomBoxItem';
import { DisappearProduceItem } from '../items/DisappearProduceItem';
import { BoxItemState, ItemState } from '../items/ItemDefine';
import { ItemFactory } from '../items/ItemFactory';
import { LegacyDisappearAutoProduceItem } from '../items/LegacyDisappearAutoProduceItem';
import { MachineItem } from '../items/MachineItem';
import { MainCardBoxProduceItem } from '../items/MainCardBoxProduceItem';
import { MatchCardBoxProduceItem } from '../items/MatchCardBoxProduceItem';
import { ProduceItem } from '../items/ProduceItem';
import { ResourceItem } from '../items/ResourceItem';
import { SafeItem } from '../items/SafeItem';

/** One cell of a board. It holds at most one item. */
export class GameBoardGrid extends BaseData {
  readonly isBubble = false;
  /** Position of the lower left corner, in board coordinates. */
  location: Point = ZERO;
  size: Size = { width: 0, height: 0 };
  item: BaseItem | undefined;
  /** True while an animation or a window uses this cell, so that its item can't be dragged. */
  isAnimating = false;
  readonly selectSignal = new BehaviorSubject(false);
  private area: Rect | undefined;

  /** `vector` is the column from the left and the row from the bottom, both from 0. */
  constructor(public vector: Point = ZERO) {
    super();
  }

  get rect(): Rect {
    this.area ??= new Rect(this.location.x, this.location.y, this.size.width, this.size.height);
    return this.area;
  }

  get center(): Point {
    return this.rect.center;
  }

  set selected(selected: boolean) {
    this.selectSignal.next(selected);
  }

  /** True if the cell has no item, or only the placeholder of an unknown item. */
  get isEmpty(): boolean {
    return !this.item || this.isSafeItem;
  }

  get isSafeItem(): boolean {
    return this.item instanceof SafeItem;
  }

  get isItemValid(): boolean {
    return this.valid !== undefined;
  }

  get isSealed(): boolean {
    return this.valid?.state === ItemState.Sealed;
  }

  get isItemProduce(): boolean {
    return this.valid instanceof ProduceItem;
  }

  get isItemUnlockBoxProduce(): boolean {
    return this.valid instanceof BoxProduceItem && this.valid.unlockState === BoxItemState.Unlock;
  }

  get isItemDisappearProduce(): boolean {
    return this.valid instanceof DisappearProduceItem;
  }

  get isItemCanAutoProduce(): boolean {
    const { valid } = this;
    const isAuto = valid instanceof AutoProduceItem || valid instanceof LegacyDisappearAutoProduceItem;
    return isAuto && valid.canProduce;
  }

  get isCustomBox(): boolean {
    return this.valid instanceof CustomBoxItem;
  }

  get isConsume(): boolean {
    return this.valid instanceof ConsumeItem;
  }

  get isResource(): boolean {
    return this.valid instanceof ResourceItem;
  }

  get isMachine(): boolean {
    return this.valid instanceof MachineItem;
  }

  get isCardBox(): boolean {
    return this.valid instanceof MainCardBoxProduceItem || this.valid instanceof MatchCardBoxProduceItem;
  }

  get isCollectItem(): boolean {
    return this.valid instanceof CollectItem;
  }

  /** True if the cell has the highest item of the dumpling event, which is handed in automatically. */
  get isYuanXiaoAutoSubmit(): boolean {
    const { item } = this;
    return Boolean(item?.isTopOfTheLine && LittleBoardItemModel.getModelById(item.itemId ?? ''));
  }

  /** Removes an item that moves to another place in the game. Its countdowns continue. */
  clearItem(): void {
    this.item = undefined;
  }

  /** Removes an item that leaves the game, and ends its countdowns. */
  discardItem(): void {
    this.item?.stopPlaying();
    this.clearItem();
  }

  equalTo(other: { readonly vector: Point } | undefined): boolean {
    return other?.vector.x === this.vector.x && other.vector.y === this.vector.y;
  }

  resetProduceRecoverTimes(): void {
    if (this.valid instanceof ProduceItem) this.valid.recoverTimes = 0;
  }

  serialization(): pb.UserBoardGrid {
    const record = create(pb.UserBoardGridSchema, { x: this.vector.x, y: this.vector.y });
    const item = this.item?.serialization();
    if (item) record.item = item;
    return record;
  }

  static deserialization(record: pb.UserBoardGrid): GameBoardGrid {
    const grid = new GameBoardGrid({ x: record.x ?? 0, y: record.y ?? 0 });
    grid.item = itemOf(record);
    if (record.item) grid.item?.deserialization(record.item);
    return grid;
  }

  override(record: pb.UserBoardGrid): void {
    this.item?.stopPlaying();
    this.item = itemOf(record);
    if (record.item) this.item?.override(record.item);
  }

  private get valid(): BaseItem | undefined {
    return this.item?.isValid && !this.isEmpty ? this.item : undefined;
  }
}

const itemOf = ({ item }: pb.UserBoardGrid): BaseItem | undefined =>
  item?.id ? ItemFactory.createItem(String(item.id)) : undefined;
