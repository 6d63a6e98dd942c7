import type { Node } from '#engine/Node';

/**
 * Shows the details that open when the player taps a part of a row, such as the rewards of its chest. Only one row's
 * details are visible at a time.
 */
export class AwardPopouts {
  private readonly nodes = new Set<Node>();

  constructor(private readonly root: Node) {}

  /** Hides a node with details, and moves it to `root`, above all rows. */
  pushAwardNode(node: Node): void {
    node.active = false;
    this.nodes.add(node);
    this.root.addChild(node);
  }

  /** Shows the node at the anchor, and hides all others. If the node was already visible, hides it, too. */
  refreshDetailAwards(node: Node, anchor: Node): void {
    const isShown = node.active;
    this.hideAll();
    node.position = this.root.toLocal(anchor.toWorld({ x: 0, y: 0 }));
    node.active = !isShown;
  }

  hideAll(): void {
    for (const node of this.nodes) if (node.isValid) node.active = false;
  }
}
