import type { Node } from '#engine/Node';

/** Shows the rewards that open when the player taps a chest in a row. Only one row's rewards are visible at a time. */
export class AwardPopouts {
  private readonly nodes = new Set<Node>();

  constructor(private readonly root: Node) {}

  /** Called once by each row. Moves the node with its rewards to `root`, so that it covers all rows. */
  pushAwardNode(node: Node): void {
    node.active = false;
    this.nodes.add(node);
    this.root.addChild(node);
  }

  /** Shows the rewards at the anchor and hides all others. If they are already visible, they are hidden, too. */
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
