/*
 * Turns the group limit held by the controller into a set of selectable nodes, and passes the
 * confirmed choice back to it. The index in the select widget links the two steps: `groups` is
 * computed when the view opens, and the button reads the same array, so the number sent is the one
 * displayed.
 */
import { BaseView } from '#framework/views/BaseView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import type { BaseSltGroupViewController } from './BaseSltGroupViewController';
import { groupsToChooseFrom } from './groupsToChooseFrom';
import { rankings } from './rankings';

/** Shows up to ten groups, from which the player chooses one. */
export abstract class BaseSltGroupView extends BaseView<'remote/-passCard/-mainPassCard/rank/prefab/main_slt_group_view'> {
  private groups: readonly number[] = [];

  override viewPrefabDirectory(): string {
    return rankings[this.page.family].folder;
  }

  override onInit(): void {
    this.addClickEventListenerByName('go_btn', () => {
      const group = this.groups[this.choice?.selectedIndex ?? 0];
      if (group !== undefined) void this.page.handleConfirm(group);
    });
  }

  override onOpen(): void {
    this.groups = groupsToChooseFrom(this.page.curMaxGroup);
    this.choice?.mSelectNodes.forEach(({ node }, i) => {
      const group = this.groups[i];
      node.active = group !== undefined;
      if (group !== undefined) node.child('group_name')?.getComponent(i18nLabel)?.setParams(group);
    });
    // A kept selection may lie beyond a shorter list. With index 7 and only 4 groups, the button
    // would find no group and do nothing.
    if (this.choice && this.choice.selectedIndex >= this.groups.length) this.choice.selectedIndex = 0;
  }

  private get page(): BaseSltGroupViewController {
    return this.viewController as BaseSltGroupViewController;
  }

  private get choice(): SelectGroup | undefined {
    return this.getComponentWithName('selectNode', SelectGroup);
  }
}
