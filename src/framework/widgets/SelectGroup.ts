import { Component } from '#engine/Component';
import { CLICK } from '#engine/components/Button';
import { clamp } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { SelectNode } from './SelectNode';

/** A group of tabs or choices. At most one of them is selected. */
@component('SelectGroup', { single: true })
export class SelectGroup extends Component {
  @stored mSelectNodes: readonly SelectNode[] = [];
  @stored mSelectedIndex = 0;
  /** Called after each tap on a member, even if it was already selected. */
  selectIndexChanged: ((group: SelectGroup, index: number) => void) | undefined;

  get selectedIndex(): number {
    return this.mSelectedIndex;
  }

  set selectedIndex(index: number) {
    if (this.mSelectNodes.length === 0) return;
    this.mSelectedIndex = clamp(index, 0, this.mSelectNodes.length - 1);
    this.refresh();
  }

  /** All members of the group, although the name says otherwise. `selectedIndex` is the index of the selected one. */
  get selectedIndexNode(): readonly SelectNode[] {
    return this.mSelectNodes;
  }

  setSelectNodes(members?: readonly SelectNode[]): void {
    this.mSelectNodes = members ? [...members] : [];
    for (const member of this.mSelectNodes) member.node.off(CLICK);
    this.listen();
    this.refresh();
  }

  override onLoad(): void {
    this.listen();
  }

  override start(): void {
    this.refresh();
  }

  private listen(): void {
    for (const member of new Set(this.mSelectNodes)) {
      member.node.off(CLICK, undefined, this);
      member.node.on(CLICK, () => this.choose(member), this);
    }
  }

  private choose(member: SelectNode): void {
    this.mSelectedIndex = this.mSelectNodes.lastIndexOf(member);
    this.refresh();
    this.selectIndexChanged?.(this, this.mSelectedIndex);
  }

  private refresh(): void {
    this.mSelectNodes.forEach((member, index) => {
      member.selected = index === this.mSelectedIndex;
    });
  }
}
