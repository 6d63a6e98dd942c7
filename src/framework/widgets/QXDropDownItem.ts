import { Component } from '#engine/Component';
import { component } from '#engine/metadata';
import { QXButton } from './QXButton';
import type { QXDropDown } from './QXDropDown';

/** One choice of a drop-down list. Features extend it to show their own data. */
@component('QXDropDownItem', { requires: [QXButton] })
export class QXDropDownItem extends Component {
  data: unknown;
  parentDropDown: QXDropDown | undefined;
  clickEvent: ((data: unknown) => void) | undefined;
  /**
   * Called when the player taps the choice, before `clickEvent`. It may change `data`, which `clickEvent` then
   * receives.
   */
  clickListener: (() => void) | undefined;

  setData(data: unknown, dropDown: QXDropDown): void {
    this.data = data;
    this.parentDropDown = dropDown;
    const mark = this.node.components.find((each): each is Component & { selected: boolean } => 'selected' in each);
    if (mark) mark.selected = data === dropDown.CurSelectedData;
  }

  registerListener(): void {
    const button = this.getComponent(QXButton);
    if (!button) return;
    button.onTouchEnd = () => {
      this.clickListener?.();
      this.clickEvent?.(this.data);
      this.parentDropDown?.hideDropItems();
    };
  }

  override onDestroy(): void {
    this.clickListener = undefined;
  }
}
