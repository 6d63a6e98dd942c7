import { clone, create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import { BaseItem } from './BaseItem';

/** Keeps the place of an item that this game does not know; its record outlives the game's ignorance. */
export class SafeItem extends BaseItem {
  itemData: pb.BoardItem | undefined;

  override serialization(): pb.BoardItem {
    return this.itemData ?? create(pb.BoardItemSchema);
  }

  override deserialization(record: pb.BoardItem): void {
    this.itemData = clone(pb.BoardItemSchema, record);
  }

  override override(record: pb.BoardItem): void {
    this.deserialization(record);
  }
}
