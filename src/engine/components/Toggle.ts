import { component, stored } from '../metadata';
import type { Node } from '../Node';
import { Button } from './Button';

export const TOGGLE = 'toggle';

/**
 * A button that can be checked. A tap changes `checked` and sends "toggle" on the node, with this component as the
 * argument.
 */
@component('Toggle')
export class Toggle extends Button {
  private isOn = false;
  private checkMarkNode: Node | undefined;

  @stored
  get checked(): boolean {
    return this.isOn;
  }

  set checked(checked: boolean) {
    if (this.isOn === checked) return;
    this.isOn = checked;
    this.updateCheckMark();
  }

  /** Node that is visible while the toggle is checked. */
  @stored
  get checkMark(): Node | undefined {
    return this.checkMarkNode;
  }

  set checkMark(mark: Node | undefined) {
    this.checkMarkNode = mark;
    this.updateCheckMark();
  }

  protected override onClick(): void {
    this.checked = !this.isOn;
    this.node.emit(TOGGLE, this);
  }

  private updateCheckMark(): void {
    if (this.checkMarkNode) this.checkMarkNode.active = this.isOn;
  }
}
