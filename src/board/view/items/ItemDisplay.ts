import { ChildView } from '#framework/views/ChildView';

/** Base class for the views that show an item, either as one picture or as an open chest. */
export abstract class ItemDisplay extends ChildView {
  /** Shows the item with this id. Does not wait until the picture is loaded. */
  abstract reload(itemId: string): void;
  playAnimation(): void {}
  abstract clear(): void;
}
