import { ChildView } from '#framework/views/ChildView';

/** Base class for views that show an item. */
export abstract class ItemDisplay extends ChildView {
  /** Returns before the picture is loaded. */
  abstract reload(itemId: string): void;
  playAnimation(): void {}
  abstract clear(): void;
}
