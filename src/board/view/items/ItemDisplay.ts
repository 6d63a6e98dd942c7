import { ChildView } from '#framework/views/ChildView';

/** One way to show an item; an `ItemContent` chooses among them. */
export abstract class ItemDisplay extends ChildView {
  /** Does not wait for the picture. */
  abstract reload(itemId: string): void;
  playAnimation(): void {}
  abstract clear(): void;
}
