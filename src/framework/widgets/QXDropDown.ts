import { Component } from '#engine/Component';
import type { ScrollView } from '#engine/components/ScrollView';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import type { List } from './List';
import { QXButton } from './QXButton';
import { QXDropDownItem } from './QXDropDownItem';

/** A button that opens a list of choices. A tap on a choice selects it and closes the list. */
@component('QXDropDown', { requires: [QXButton] })
export class QXDropDown extends Component {
  @stored listView: List | undefined = undefined;
  @stored scrollView: ScrollView | undefined = undefined;
  /** An arrow that turns when the list opens or closes. */
  @stored arrow: Node | undefined = undefined;
  isShowing = false;
  CurSelectedData: unknown;
  ItemClickEvent: ((data: unknown) => void) | undefined;
  /** Called for each tap on the button, before the list opens or closes. */
  onClick: (() => void) | undefined;
  private itemDatas: unknown[] = [];

  get ItemDatas(): unknown[] {
    return this.itemDatas;
  }

  /** Sets the choices. They become visible when the list is opened the next time. */
  pushItemDatas(list: readonly unknown[]): void {
    this.itemDatas = [...list];
  }

  resetSelectedTarget(): void {
    this.CurSelectedData = this.itemDatas[0];
  }

  setClickOpenStatus(enabled: boolean): void {
    const button = this.getComponent(QXButton);
    if (button) button.interactable = enabled;
  }

  override start(): void {
    const button = this.getComponent(QXButton);
    if (button) button.onTouchEnd = () => this.showDropItems();
    if (!this.listView) return;
    this.listView.setItemRenderEvent((item, index) => this.renderItem(item, index));
    this.listView.init();
    this.listView.numItems = 0;
  }

  showDropItems(): void {
    this.onClick?.();
    this.isShowing = !this.isShowing;
    if (this.isShowing) {
      this.scrollView?.stop();
      if (this.listView) this.listView.numItems = this.itemDatas.length;
    }
    this.showList();
  }

  hideDropItems(): void {
    this.isShowing = false;
    this.showList();
  }

  private showList(): void {
    if (this.scrollView) this.scrollView.node.active = this.isShowing;
    if (this.arrow) this.arrow.angle = this.isShowing ? 90 : -90;
  }

  private renderItem(node: Node, index: number): void {
    const item = node.getComponent(QXDropDownItem);
    if (!item) return;
    if (!item.clickEvent) {
      item.clickEvent = (data) => {
        this.CurSelectedData = data;
        this.ItemClickEvent?.(data);
      };
      item.registerListener();
    }
    item.setData(this.itemDatas[index], this);
  }
}
