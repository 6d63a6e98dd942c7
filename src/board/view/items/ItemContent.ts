import type { BaseItem } from '#board/items/BaseItem';
import { CustomBoxItem } from '#board/items/CustomBoxItem';
import { ChildView } from '#framework/views/ChildView';
import { ItemCustomBox } from './ItemCustomBox';
import type { ItemDisplay } from './ItemDisplay';
import { ItemSprite } from './ItemSprite';

/** The content of an item's view: a picture or an open chest. Hints and bounces move only this part. */
export class ItemContent extends ChildView {
  private readonly sprite = new ItemSprite(this);
  private readonly customBox = new ItemCustomBox(this);
  private display: ItemDisplay | undefined;

  override onInit(): void {
    const sprite = this.boundNode.child('sprite');
    const customBox = this.boundNode.child('custombox');
    if (sprite) this.sprite.bindNode(sprite);
    if (customBox) this.customBox.bindNode(customBox);
  }

  /** Shows `item`, or nothing if `item` is undefined. Does not wait until the picture is loaded. */
  reload(item: BaseItem | undefined): void {
    const itemId = item?.isValid ? item.itemId : undefined;
    const next = itemId === undefined ? undefined : this.displayFor(item);
    if (next !== this.display) {
      this.hideView();
      this.display?.clear();
      this.display = next;
    }
    if (itemId === undefined || !next) return;
    next.show();
    next.reload(itemId);
  }

  hideView(): void {
    this.sprite.hide();
    this.customBox.hide();
  }

  private displayFor(item: BaseItem | undefined): ItemDisplay {
    return item instanceof CustomBoxItem && item.hasShow ? this.customBox : this.sprite;
  }
}
