/*
 * Shows a long grid with a fixed set of nodes. The first `numItems` schedules `createItems`, which
 * measures the view and creates the nodes in slices, and then `fitContent` sets the height of the
 * scrolled content. While scrolling, `reuseHiddenNodes` moves nodes by whole grid heights and
 * gives them new item indices. `indices` holds the item that a node stands for, and `show` hides
 * the node or has it rendered.
 */
import type { Prefab } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import type { Point } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { TouchEvent } from '#engine/Touches';
import { Logger } from '../host/Logger';
import { ports } from '../host/ports';

/** Milliseconds in which nodes are created before the next pause. So a long list does not block the game. */
const SLICE_MS = 16;
const PAUSE_MS = 10;

/**
 * Rounds towards minus infinity after dropping the fraction: 5 gives 2, and -5.7 becomes -5 and
 * gives -3.
 */
const halveDown = (value: number): number => Math.floor(Math.trunc(value) / 2);

/**
 * A grid of items in a vertical scroll view. It has only enough nodes for the visible rows and one more.
 * A node that leaves the view at one edge is used again for the next item at the other edge.
 */
@component('ListEx', { single: true, requires: [ScrollView] })
export class ListEx extends Component {
  @stored itemPrefab: Prefab | undefined = undefined;
  /** Space between columns (`x`) and between rows (`y`). */
  @stored spacing: Point = { x: 0, y: 0 };
  readonly itemList: Node[] = [];

  onItemRender: (index: number, node: Node) => void = () => {};
  onItemClicked: (index: number, node: Node) => void = () => {};

  private count = 0;
  private isInit = false;
  private columns = 1;
  private rows = 0;
  private readonly indices = new Map<Node, number>();

  /** Sets `onItemRender`. Here, the node is the first argument and the index is the second one. */
  setItemRenderEvent(render: (node: Node, index: number) => void): void {
    this.onItemRender = (index, node) => render(node, index);
  }

  init(): void {
    this.updateAllItems();
  }

  get numItems(): number {
    return this.count;
  }

  set numItems(count: number) {
    this.count = count;
    for (const node of this.itemList) node.active = false;
    this.scheduleOnce(0, () => {
      if (!this.isInit) this.createItems();
      this.fitContent();
    });
    // Renders the existing nodes with the new count at once. Before the first creation there are
    // none, and `createItem` renders its own node.
    this.updateAllItems();
  }

  updateAllItems(): void {
    for (const [node, index] of this.indices) this.show(node, index);
  }

  override onEnable(): void {
    this.node.on(ScrollEvent.Scrolling, this.reuseHiddenNodes, this);
  }

  override onDisable(): void {
    this.node.off(ScrollEvent.Scrolling, this.reuseHiddenNodes, this);
  }

  private get scrollView(): ScrollView | undefined {
    return this.getComponent(ScrollView);
  }

  private get content(): Node | undefined {
    return this.scrollView?.content;
  }

  private get itemDistance(): Point {
    const [width = 0, height = 0] = this.itemPrefab?.data.root.size ?? [];
    return { x: width + this.spacing.x, y: height + this.spacing.y };
  }

  private createItems(): void {
    const { content, itemDistance } = this;
    const view = content?.parent;
    // `isInit` stays false here, so the next change of `numItems` tries again.
    if (!view || !itemDistance.x || !itemDistance.y) return;
    this.isInit = true;
    // With a view of 640 by 500 and an item distance of 150 by 120, this gives 5 + 1 rows and 4
    // columns. The leftover width is 40, so the first column is at -320 + 75 + 20 = -225 and the
    // last one at 225.
    this.rows = Math.ceil(view.height / itemDistance.y) + 1;
    this.columns = Math.max(1, Math.floor(view.width / itemDistance.x));
    const leftover = view.width - this.columns * itemDistance.x;
    const base = {
      x: halveDown(-view.width) + halveDown(itemDistance.x) + halveDown(leftover),
      y: halveDown(-itemDistance.y),
    };
    this.createFrom(0, base);
  }

  private createFrom(first: number, base: Point): void {
    const begun = ports.clock.now();
    for (let index = first; index < this.rows * this.columns; index++) {
      // The list may have been destroyed during the pause between two slices.
      if (!this.isValid || !this.content?.isValid) return;
      // The current index is not created yet, so the next slice starts with it and no item is
      // skipped.
      if (ports.clock.now() - begun > SLICE_MS) {
        this.scheduleOnce(PAUSE_MS / 1000, () => this.createFrom(index, base));
        return;
      }
      // An error in one item, for example from `onItemRender`, does not keep the others from being
      // created.
      try {
        this.createItem(index, base);
      } catch (error) {
        Logger.error(`Item ${index} of the list "${this.node.path}" could not be created.`, error);
      }
    }
  }

  private createItem(index: number, base: Point): void {
    const { content, itemPrefab, itemDistance } = this;
    if (!content || !itemPrefab) return;
    const node = instantiate(itemPrefab);
    node.position = {
      x: base.x + (index % this.columns) * itemDistance.x,
      y: base.y - Math.floor(index / this.columns) * itemDistance.y + halveDown(this.spacing.y),
    };
    // The index is looked up at the time of the click, because the node may show another item by
    // then.
    node.on(TouchEvent.End, () => this.onItemClicked(this.indices.get(node) ?? -1, node), this);
    content.addChild(node);
    this.itemList.push(node);
    this.indices.set(node, index);
    this.show(node, index);
  }

  private fitContent(): void {
    const { content } = this;
    if (!content) return;
    const rows = Math.ceil(this.count / this.columns);
    // The last row has no spacing below it. For 0 items the result would be negative, so it is
    // limited to 0.
    content.height = Math.max(0, rows * this.itemDistance.y - this.spacing.y);
    this.reuseHiddenNodes();
  }

  private show(node: Node, index: number): void {
    // Nodes past the last item keep their index and place, so they can appear when the count
    // grows.
    node.active = index >= 0 && index < this.count;
    if (node.active) this.onItemRender(index, node);
  }

  /** Reuses nodes that have left the visible area to show the items that have entered it. */
  private reuseHiddenNodes(): void {
    const { content, itemDistance } = this;
    const view = content?.parent;
    if (!content || !view || !this.itemList.length) return;
    // A node counts as hidden when its position is at least half a row distance beyond the edge of
    // the view.
    const top = view.bounds.top + itemDistance.y / 2;
    const bottom = view.bounds.y - itemDistance.y / 2;
    const jump = this.rows * itemDistance.y;
    for (const node of this.itemList) {
      const y = content.y + node.y * content.scaleY;
      // Counts the grid heights to move, positive for nodes above the view. With `top` 310 and
      // `jump` 720, y 350 gives 1 and y 1200 gives 2 after a fast scroll. Exactly at the edge the
      // division gives 0, hence `|| 1`.
      const turns =
        y >= top ? Math.ceil((y - top) / jump) || 1 : y <= bottom ? -(Math.ceil((bottom - y) / jump) || 1) : 0;
      // With 6 rows of 4 columns, one turn adds 24, so item 3 becomes item 27 and stays in its
      // column.
      const index = (this.indices.get(node) ?? 0) + turns * this.itemList.length;
      // No items come before index 0, so a node that would get a negative index stays where it is.
      if (!turns || index < 0) continue;
      node.y -= turns * jump;
      this.indices.set(node, index);
      this.show(node, index);
    }
  }
}
