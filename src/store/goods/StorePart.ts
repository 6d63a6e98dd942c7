import type { ShopModel } from '#config/generated/models';
import type { Node } from '#engine/Node';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';

type Template =
  'store_item_bg' | 'store_item_img' | 'store_item_label' | 'store_tags_bg' | 'store_tags_label' | 'store_tags_btn';

/** A part of a shelf or of a goods cell. Parts of the same kind are in one layer, which makes drawing faster. */
export abstract class StorePart<Name extends Template> extends ChildView<`remote/-views/store/parts/${Name}`> {
  protected model: ShopModel | undefined;

  constructor(parent: BaseView, node: Node) {
    super(parent);
    this.bindNode(node);
  }

  upModel(row: ShopModel): void {
    this.model = row;
    this.resetShow();
  }

  protected abstract resetShow(): void;
}
