import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { WareItem } from '../SavedItem';
import { createItemFromId } from '../saveMoments';

/** One slot of the warehouse. What lies in it sleeps in its record until a board is there to make it a live item. */
export class WareObject {
  /** Picked in the open warehouse and on its way to the board; never saved. */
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
