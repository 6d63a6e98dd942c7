import type { Prefab } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { component, stored } from '#engine/metadata';
import { type Node, NodeEvent } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';

/** A vertical list of equal items that keeps nodes for those in view only. */
@component('List', { single: true })
export class List extends Component {
  @stored scrollView: ScrollView | undefined = undefined;
  @stored itemPrefab: Prefab | undefined = undefined;
  @stored spacing = 0;
  private readonly shown = new Map<number, Node>();
  private readonly free: Node[] = [];
  private render: ((item: Node, index: number) => void) | undefined;
  private count = 0;
  private itemHeight = 0;

  setItemRenderEvent(render: (item: Node, index: number) => void): void {
    this.render = render;
  }

  /** Without a scroll view of its own it takes the one around it. */
  init(): void {
    this.scrollView ??= this.node.getComponentInParents(ScrollView);
    this.itemHeight = this.itemPrefab?.data.root.size?.[1] ?? 0;
    this.scrollView?.node.on(ScrollEvent.Scrolling, this.showItems, this);
    // A taller window shows more of it.
    this.scrollView?.view?.on(NodeEvent.Size, this.showItems, this);
  }

  get numItems(): number {
    return this.count;
  }

  /** Every write renders the shown items afresh. */
  set numItems(count: number) {
    this.count = Math.max(0, count);
    this.node.height = Math.max(0, this.count * this.pitch - this.spacing);
    for (const index of [...this.shown.keys()]) this.recycle(index);
    this.showItems();
  }

  /** So many items now, and those that show already stay as they are. */
  setCountInPlace(count: number): void {
    this.count = Math.max(this.count, count);
    this.node.height = Math.max(0, this.count * this.pitch - this.spacing);
    for (const [index, item] of this.shown) this.place(item, index);
    this.showItems();
  }

  override onDestroy(): void {
    this.scrollView?.node.off(ScrollEvent.Scrolling, this.showItems, this);
    this.scrollView?.view?.off(NodeEvent.Size, this.showItems, this);
    for (const node of this.free) node.destroy();
  }

  private get pitch(): number {
    return this.itemHeight + this.spacing;
  }

  private showItems(): void {
    const scroll = this.scrollView;
    if (!this.isValid || !this.pitch || !scroll) return;
    const top = scroll.offset.y;
    const first = Math.max(0, Math.floor(top / this.pitch));
    const last = Math.min(this.count - 1, Math.floor((top + (scroll.view?.height ?? 0)) / this.pitch));
    for (const index of [...this.shown.keys()]) if (index < first || index > last) this.recycle(index);
    for (let index = first; index <= last; index++) if (!this.shown.has(index)) this.show(index);
  }

  private show(index: number): void {
    const item = this.free.pop() ?? (this.itemPrefab && instantiate(this.itemPrefab));
    if (!item) return;
    this.shown.set(index, item);
    this.node.addChild(item);
    this.place(item, index);
    this.render?.(item, index);
  }

  private place(item: Node, index: number): void {
    const top = this.node.bounds.top - index * this.pitch;
    item.position = { x: 0, y: top - item.height * (1 - item.anchorY) };
  }

  private recycle(index: number): void {
    const item = this.shown.get(index);
    if (!item) return;
    this.shown.delete(index);
    item.removeFromParent();
    this.free.push(item);
  }
}
