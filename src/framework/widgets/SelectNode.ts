import { Component } from '#engine/Component';
import { Button } from '#engine/components/Button';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';

/** A member of a `SelectGroup`. It shows one node while it is selected, and another one while it is not. */
@component('SelectNode', { single: true, requires: [Button] })
export class SelectNode extends Component {
  @stored mSelected: Node | undefined = undefined;
  @stored mUnSelected: Node | undefined = undefined;
  @stored mIsSelected = false;

  set selected(selected: boolean) {
    this.mIsSelected = selected === true;
    this.refresh();
  }

  get selectedNode(): Node | undefined {
    return this.mSelected;
  }

  override start(): void {
    this.refresh();
  }

  private refresh(): void {
    if (this.mSelected) this.mSelected.active = this.mIsSelected;
    if (this.mUnSelected) this.mUnSelected.active = !this.mIsSelected;
  }
}
