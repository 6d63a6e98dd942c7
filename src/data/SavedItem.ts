import type * as pb from '#schema/pb';

/** An item as the save needs it: made from an id, filled from its record, and written down again. */
export interface SavedItem {
  readonly itemId: string | undefined;
  serialization(): pb.BoardItem | undefined;
  deserialization(record: pb.BoardItem): unknown;
}

/** The board adds `item` with its own class here, so that the warehouse gives out the board's items. */
// biome-ignore lint/suspicious/noEmptyInterface: extended by the board.
export interface SaveTypes {}

export type WareItem = SaveTypes extends { item: infer Item extends SavedItem } ? Item : SavedItem;
