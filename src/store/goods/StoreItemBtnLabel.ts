import { Label } from '#engine/components/Label';
import { LabelOutline } from '#engine/components/LabelOutline';
import type { Node } from '#engine/Node';
import { type ButtonColor, outline } from '#framework/constants/style';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';

const LABELS = ['price_label', 'free_label', 'sold_out_label'] as const;
export type ButtonLabelName = (typeof LABELS)[number];

/**
 * The label of a buy button. It is a separate node in a layer above all buttons, so that all labels are drawn together.
 */
export class StoreItemBtnLabel extends ChildView<'remote/-views/store/parts/store_item_btn_label'> {
  constructor(parent: BaseView, node: Node) {
    super(parent);
    this.bindNode(node);
  }

  /** Shows only the label `labelName`, and returns its width. `price` is the text of "price_label". */
  showLabel(labelName: ButtonLabelName, color: ButtonColor, price = ''): number {
    this.setText('price_label', price);
    for (const name of LABELS) this.setNodeActive(name, name === labelName);
    const label = this.getComponentWithName(labelName, Label);
    const labelOutline = label?.getComponent(LabelOutline);
    if (labelOutline) labelOutline.color = outline[color];
    return label?.layout.width ?? 0;
  }

  moveTo(x: number): void {
    for (const name of LABELS) {
      const label = this.getNodeWithName(name);
      if (label) label.x = x;
    }
  }
}
