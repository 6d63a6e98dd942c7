import { create } from '@bufbuild/protobuf';
import type { MergeItemModel } from '#config/generated/models';
import * as pb from '#schema/pb';
import { naughtyBalloonSeconds } from '../marks/BalloonPayload';
import type { BaseActivityPayload } from '../marks/BaseActivityPayload';
import { colouredButterflySeconds } from '../marks/ButterFlyPayload';
import { ItemPayload } from '../marks/ItemPayload';
import { ItemState, TOP_OF_THE_MERGE_LINE_MARK } from './ItemDefine';
import { ItemIconHelper } from './ItemIconHelper';

/** Base class of all items on a board, in a bubble or in the warehouse. */
export abstract class BaseItem {
  /** The item's row in its table; undefined for the placeholder of an unknown item. */
  itemConfig: MergeItemModel | undefined;
  state = ItemState.Normal;
  /** True if the item belongs to the first layout of the board. */
  isInit = false;
  payload = new ItemPayload();
  debug = false;
  /** True if an order needs the item. Updated only for uncovered items on a board. */
  taskNeed = false;
  customValue = 0;
  private names: { readonly atlas: string; readonly dir: string } | undefined;

  get itemId(): string | undefined {
    return this.itemConfig?.id;
  }

  get isValid(): boolean {
    return this.itemConfig !== undefined;
  }

  get isTopOfTheLine(): boolean {
    return this.itemConfig?.mergeTarget === TOP_OF_THE_MERGE_LINE_MARK;
  }

  get isInvisible(): boolean {
    return this.state === ItemState.Invisible;
  }

  get isFrozen(): boolean {
    return this.state !== ItemState.Normal;
  }

  get atlasName(): string {
    return this.iconNames?.atlas ?? '';
  }

  get dirName(): string {
    return this.iconNames?.dir ?? '';
  }

  get colorButterFlyCountDownInterval(): number {
    return colouredButterflySeconds(this.level);
  }

  get limitBalloonCountDownInterval(): number {
    return naughtyBalloonSeconds(this.level);
  }

  /** Adds a live event's mark, and starts the mark's countdown if it has one. */
  addMark(mark: BaseActivityPayload): void {
    this.payload.put(mark);
    mark.startCounting(mark.lifetimeSeconds(this.level));
  }

  transformToSealed(): void {
    this.state = ItemState.Sealed;
  }

  /** Turns the item into another one, but keeps the object. Used for producers that grow. */
  changeInto(row: MergeItemModel): void {
    this.itemConfig = row;
    this.names = undefined;
  }

  /** Ends the item's countdowns. Call it when the item leaves the game. */
  stopPlaying(): void {
    this.payload.stop();
  }

  serialization(): pb.BoardItem | undefined {
    if (!this.itemId) return undefined;
    const record = create(pb.BoardItemSchema, {
      id: this.itemId,
      state: this.state,
      isInitItem: this.isInit,
      customValue: this.customValue,
    });
    const payload = this.payload.serialization();
    if (payload) record.payload = payload;
    return record;
  }

  deserialization(record: pb.BoardItem): void {
    this.read(record);
    this.payload.deserialization(record.payload);
    this.startMarks();
  }

  override(record: pb.BoardItem): void {
    this.read(record);
    this.payload.override(record.payload);
    this.startMarks();
  }

  /** Reads the fields that `deserialization()` and `override()` have in common. */
  protected read(record: pb.BoardItem): void {
    this.state = record.state ?? ItemState.Normal;
    this.isInit = record.isInitItem ?? false;
    this.customValue = record.customValue ?? 0;
  }

  private startMarks(): void {
    for (const mark of this.payload.marksFromMerges) mark.startCounting(mark.lifetimeSeconds(this.level));
  }

  private get level(): number {
    return this.itemConfig?.lv ?? 0;
  }

  private get iconNames() {
    const iconRes = this.itemConfig?.iconRes;
    if (iconRes === undefined) return undefined;
    this.names ??= {
      atlas: ItemIconHelper.itemInsideSpriteAtlasNameFrom(iconRes),
      dir: ItemIconHelper.itemInsideSpriteAtlasDirNameFrom(iconRes),
    };
    return this.names;
  }
}

declare module '#data/SavedItem' {
  interface SaveTypes {
    item: BaseItem;
  }
}
