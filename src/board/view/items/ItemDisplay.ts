import { ChildView } from '#framework/views/ChildView';

/** One way to show an item; an `ItemContent` chooses among them. */
export abstract class ItemDisplay extends ChildView {
  /** Counts the wishes: a picture that comes for an earlier one is dropped. */
  protected wish = 0;

  abstract reload(itemId: string): Promise<void>;
  playAnimation(): void {}
  abstract clear(): void;
}
