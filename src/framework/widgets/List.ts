import type { Prefab } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { component, stored } from '#engine/metadata';
import { type Node, NodeEvent } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';

/** A vertical list of items with the same height. It creates nodes only for the visible items. */
@component('List', { single: true })
export class List extends Component {
  @stored scrollView: ScrollView | undefined = undefined;
  @stored itemPrefab: Prefab | undefined = undefined;
  @stored spacing = 0;
  private readonly visibleItems = new Map<number, Node>();
  private readonly unusedItems: Node[] = [];
  private render: ((item: Node, index: number) => void) | undefined;
  private count = 0;
  private itemHeight = 0;

  setItemRenderEvent(render: (item: Node, index: number) => void): void {
    this.render = render;
  }

  /** Connects the list with its scroll view. If `scrollView` is not set, uses the one that contains this node. */
  init(): void {
    this.scrollView ??= this.node.getComponentInParents(ScrollView);
    this.itemHeight = this.itemPrefab?.data.root.size?.[1] ?? 0;
    this.scrollView?.node.on(ScrollEvent.Scrolling, this.showItems, this);
    // If the visible area becomes taller, more items must be shown.
    this.scrollView?.view?.on(NodeEvent.Size, this.showItems, this);
  }

  get numItems(): number {
    return this.count;
  }

  /** Renders all visible items again, even if the number has not changed. */
  set numItems(count: number) {
    this.count = Math.max(0, count);
    this.node.height = Math.max(0, this.count * this.itemDistance - this.spacing);
    for (const index of [...this.visibleItems.keys()]) this.recycle(index);
    this.showItems();
  }

  /** Raises the number of items to `count`. Visible items are not rendered again. */
  setCountInPlace(count: number): void {
    this.count = Math.max(this.count, count);
    this.node.height = Math.max(0, this.count * this.itemDistance - this.spacing);
    for (const [index, item] of this.visibleItems) this.place(item, index);
    this.showItems();
  }

  override onDestroy(): void {
    this.scrollView?.node.off(ScrollEvent.Scrolling, this.showItems, this);
    this.scrollView?.view?.off(NodeEvent.Size, this.showItems, this);
    for (const node of this.unusedItems) node.destroy();
  }

  private get itemDistance(): number {
    return this.itemHeight + this.spacing;
  }

  private showItems(): void {
    const scroll = this.scrollView;
    if (!this.isValid || !this.itemDistance || !scroll) return;
    const top = scroll.offset.y;
    const first = Math.max(0, Math.floor(top / this.itemDistance));
    const last = Math.min(this.count - 1, Math.floor((top + (scroll.view?.height ?? 0)) / this.itemDistance));
    for (const index of [...this.visibleItems.keys()]) if (index < first || index > last) this.recycle(index);
    for (let index = first; index <= last; index++) if (!this.visibleItems.has(index)) this.show(index);
  }

  private show(index: number): void {
    const item = this.unusedItems.pop() ?? (this.itemPrefab && instantiate(this.itemPrefab));
    if (!item) return;
    this.visibleItems.set(index, item);
    this.node.addChild(item);
    this.place(item, index);
    this.render?.(item, index);
  }

  private place(item: Node, index: number): void {
    const top = this.node.bounds.top - index * this.itemDistance;
    item.position = { x: 0, y: top - item.height * (1 - item.anchorY) };
  }

  private recycle(index: number): void {
    const item = this.visibleItems.get(index);
    if (!item) return;
    this.visibleItems.delete(index);
    item.removeFromParent();
    this.unusedItems.push(item);
  }
}
