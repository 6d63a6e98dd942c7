import { component, stored } from '../metadata';
import type { Node } from '../Node';
import { Button } from './Button';

export const TOGGLE = 'toggle';

/** A button that is checked or not; each click turns it over and sends "toggle" (with itself) on its node. */
@component('Toggle')
export class Toggle extends Button {
  private on = false;
  private mark: Node | undefined;

  @stored
  get checked(): boolean {
    return this.on;
  }

  set checked(checked: boolean) {
    if (this.on === checked) return;
    this.on = checked;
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
    this.checked = !this.on;
    this.node.emit(TOGGLE, this);
  }

  private showMark(): void {
    if (this.mark) this.mark.active = this.on;
  }
}
