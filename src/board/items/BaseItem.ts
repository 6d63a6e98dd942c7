import { create } from '@bufbuild/protobuf';
import type { MergeItemModel } from '#config/generated/models';
import * as pb from '#schema/pb';
import { naughtyBalloonSeconds } from '../marks/BalloonPayload';
import type { BaseActivityPayload } from '../marks/BaseActivityPayload';
import { colouredButterflySeconds } from '../marks/ButterFlyPayload';
import { ItemPayload } from '../marks/ItemPayload';
import { ItemState, TOP_OF_THE_MERGE_LINE_MARK } from './ItemDefine';
import { ItemIconHelper } from './ItemIconHelper';

/**
 * Anything that lies on a board, floats in a bubble or waits in the warehouse: one row of an item table, come to life.
 * It is in one place at a time, and the same object when it moves.
 */
export abstract class BaseItem {
  /** Missing for a placeholder. */
  itemConfig: MergeItemModel | undefined;
  state = ItemState.Normal;
  /** Part of a board's first layout. */
  isInit = false;
  payload = new ItemPayload();
  debug = false;
  /** An order of the board in play wants it. */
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

  /** From now on it carries this mark of a live event. */
  addMark(mark: BaseActivityPayload): void {
    this.payload.put(mark);
    mark.startCounting(mark.lifetimeSeconds(this.level));
  }

  transformToSealed(): void {
    this.state = ItemState.Sealed;
  }

  /** Takes another row in place; only producers that grow do. */
  changeInto(row: MergeItemModel): void {
    this.itemConfig = row;
    this.names = undefined;
  }

  /** Merged, sold, handed in or used up: nothing of it runs on. */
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

  /** What both ways of reading a record have in common. */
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
