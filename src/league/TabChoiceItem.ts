import { Label } from '#engine/components/Label';
import { component } from '#engine/metadata';
import type { QXDropDown } from '#framework/widgets/QXDropDown';
import { QXDropDownItem } from '#framework/widgets/QXDropDownItem';

export interface Choice {
  readonly text: string;
}

/** One entry of a drop-down list in the league, such as a region or a title. */
@component('TabChoiceItem')
export class TabChoiceItem extends QXDropDownItem {
  override setData(choice: Choice | undefined, dropDown: QXDropDown): void {
    super.setData(choice, dropDown);
    const label = this.node.getComponentInChildren(Label);
    if (label) label.text = choice?.text ?? '';
  }
}
