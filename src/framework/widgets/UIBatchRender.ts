import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';
import { type Node, NodeEvent } from '#engine/Node';

export enum SortMethod {
  LAYER = 0,
  LAYER_AND_NAME = 1,
}

interface Item {
  readonly node: Node;
  /** Index of the node among all nodes of its list item, counted depth-first. 0 is the list item itself. */
  readonly order: number;
}

/**
 * Lists all descendants of its node. Equal parts of similar children follow each other, for example all pictures, then
 * all texts.
 */
@component('UIBatchRender', { single: true })
export class UIBatchRender extends Component {
  @stored method = SortMethod.LAYER;
  private rendArray: readonly Node[] | undefined;

  override onEnable(): void {
    this.node.on(NodeEvent.ChildAdded, this.invalidate, this);
    this.node.on(NodeEvent.ChildRemoved, this.invalidate, this);
    this.invalidate();
  }

  override onDisable(): void {
    this.node.off(NodeEvent.ChildAdded, this.invalidate, this);
    this.node.off(NodeEvent.ChildRemoved, this.invalidate, this);
  }

  getBatchItems(): readonly Node[] {
    this.rendArray ??= this.method === SortMethod.LAYER ? this.getItemByLayout() : this.getItemByLayoutAndName();
    return this.rendArray;
  }

  refresh(force = false): void {
    if (force) this.invalidate();
    this.getBatchItems();
  }

  getItemByLayout(): readonly Node[] {
    return this.getAllItemNode()
      .sort((a, b) => a.order - b.order)
      .map(({ node }) => node);
  }

  getItemByLayoutAndName(): readonly Node[] {
    const backward = (a: string, b: string) => (a === b ? 0 : a > b ? -1 : 1);
    return this.getAllItemNode()
      .sort((a, b) => a.order - b.order || backward(a.node.name, b.node.name))
      .map(({ node }) => node);
  }

  private getAllItemNode(): Item[] {
    return this.node.children.flatMap((child) => {
      const items: Item[] = [];
      child.walk((node) => {
        items.push({ node, order: items.length });
      });
      return items;
    });
  }

  private invalidate(): void {
    this.rendArray = undefined;
  }
}
