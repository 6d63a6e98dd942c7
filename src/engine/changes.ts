import type { Node } from './Node';

/** What changed on a node since the last drawn frame. */
export const Change = {
  Transform: 1,
  Size: 2,
  Children: 4,
  Active: 8,
  Opacity: 16,
  Content: 32,
} as const;

/** Nodes with changes that no renderer has seen yet; each node stands in it once. */
class Changes {
  private nodes: Node[] = [];

  mark(node: Node, change: number): void {
    if (node.changed === 0) this.nodes.push(node);
    node.changed |= change;
  }

  /** Hands each changed node to the renderer and forgets it. */
  drain(visit?: (node: Node, changed: number) => void): void {
    const nodes = this.nodes;
    this.nodes = [];
    for (const node of nodes) {
      const changed = node.changed;
      node.changed = 0;
      visit?.(node, changed);
    }
  }
}

export const changes = new Changes();
