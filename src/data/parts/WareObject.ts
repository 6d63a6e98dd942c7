import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { WareItem } from '../SavedItem';
import { createItemFromId } from '../saveMoments';

/**
 * One slot of the warehouse. `itemData` creates the item from its saved data. This works only after the code of the
 * board is loaded.
 */
export class WareObject {
  /** True if the player has selected the item to move it to the board. The slot then looks empty. Not saved. */
  cantShow = false;
  private item: WareItem | undefined;
  private record: pb.BoardItem | undefined;

  constructor(
    readonly wareId: string,
    readonly isVip: boolean,
    public unlocked: boolean,
  ) {}

  get itemData(): WareItem | undefined {
    if (this.record?.id) {
      this.item = createItemFromId.ask(String(this.record.id));
      if (this.item) {
        this.item.deserialization(this.record);
        this.record = undefined;
      }
    }
    return this.item;
  }

  set itemData(item: WareItem | undefined) {
    this.item = item;
    this.record = undefined;
  }

  get isFilled(): boolean {
    return Boolean(this.item ?? this.record);
  }

  load(record: pb.BoardItem | undefined): void {
    this.item = undefined;
    this.record = record?.id ? record : undefined;
  }

  serialization(): pb.UserWareHouseGrid {
    const grid = create(pb.UserWareHouseGridSchema, { id: this.wareId });
    const item = this.record ?? this.item?.serialization();
    if (item) grid.item = item;
    return grid;
  }
}
