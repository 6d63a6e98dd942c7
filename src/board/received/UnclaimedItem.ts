/*
 * Shows one entry of the list. `UnclaimedItemListView` keeps one instance per node and reuses it:
 * it sets `gridData`, then calls `updateView`, which draws the change.
 */
import type { UnclaimedEntry } from '#data/parts/UnclaimedData';
import { ChildView } from '#framework/views/ChildView';
import { ItemSprite } from '../view/items/ItemSprite';

/** One row in the list of received items: an item and its count. */
export class UnclaimedItem extends ChildView {
  /**
   * The list view also finds a row by comparing this object by identity, so a copy of the entry
   * would not match.
   */
  gridData: UnclaimedEntry | undefined;
  onClick: ((item: UnclaimedItem) => void) | undefined;
  private readonly picture = new ItemSprite(this);
  private shownId: string | undefined;

  override onInit(): void {
    const content = this.getNodeWithName('content');
    if (content) this.picture.bindNode(content);
    this.addClickEventListener(this.boundNode, () => this.onClick?.(this));
  }

  get itemId(): string {
    return this.gridData?.itemId ?? '';
  }

  updateView(): void {
    const { itemId } = this;
    this.setCount(this.gridData?.count ?? 0);
    // The count can change while the item stays the same, so only the picture is skipped.
    if (itemId === this.shownId) return;
    this.shownId = itemId;
    this.picture.clear();
    this.picture.reload(itemId);
  }

  setCount(count: number): void {
    this.setText('item_count', `×${count}`);
  }
}
