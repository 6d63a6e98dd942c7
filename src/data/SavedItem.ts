import type * as pb from '#schema/pb';

/** The members of a board item that the save uses. */
export interface SavedItem {
  readonly itemId: string | undefined;
  serialization(): pb.BoardItem | undefined;
  deserialization(record: pb.BoardItem): unknown;
}

/** The board adds its item class here as `item`. Then the warehouse returns items of this class. */
// biome-ignore lint/suspicious/noEmptyInterface: extended by the board.
export interface SaveTypes {}

export type WareItem = SaveTypes extends { item: infer Item extends SavedItem } ? Item : SavedItem;
