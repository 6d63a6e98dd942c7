import { component, stored } from '../metadata';
import type { Node } from '../Node';
import { Button } from './Button';

export const TOGGLE = 'toggle';

/** A button that is checked or not; each click turns it over and sends "toggle" (with itself) on its node. */
@component('Toggle')
export class Toggle extends Button {
  private checked = false;
  private mark: Node | undefined;

  @stored
  get isChecked(): boolean {
    return this.checked;
  }

  set isChecked(checked: boolean) {
    if (this.checked === checked) return;
    this.checked = checked;
    this.showMark();
  }

  /** Shown while checked. */
  @stored
  get checkMark(): Node | undefined {
    return this.mark;
  }

  set checkMark(mark: Node | undefined) {
    this.mark = mark;
    this.showMark();
  }

  protected override onClick(): void {
    this.isChecked = !this.checked;
    this.node.emit(TOGGLE, this);
  }

  private showMark(): void {
    if (this.mark) this.mark.active = this.checked;
  }
}
