import { clone, create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import { BaseItem } from './BaseItem';

/**
 * Placeholder for a saved item whose id no table has. It keeps the saved data for a later version that knows the id.
 */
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
