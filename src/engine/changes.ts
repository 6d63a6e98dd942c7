import type { Node } from './Node';

/** Flags for the kinds of changes that the renderer must handle. */
export const Change = {
  Transform: 1,
  Size: 2,
  Children: 4,
  Active: 8,
  Opacity: 16,
  Content: 32,
} as const;

/** Collects the nodes with changes that the renderer has not handled yet. */
class Changes {
  private nodes: Node[] = [];

  mark(node: Node, change: number): void {
    if (node.changeFlags === 0) this.nodes.push(node);
    node.changeFlags |= change;
  }

  /** Calls `visit` for each changed node and removes all nodes from the collection. */
  drain(visit?: (node: Node, changed: number) => void): void {
    const nodes = this.nodes;
    this.nodes = [];
    for (const node of nodes) {
      const changeFlags = node.changeFlags;
      node.changeFlags = 0;
      visit?.(node, changeFlags);
    }
  }
}

export const changes = new Changes();
