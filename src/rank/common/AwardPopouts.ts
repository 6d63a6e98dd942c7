import type { Node } from '#engine/Node';

/** The prizes that pop out of the rows of a ranking: above the list, and one at a time. */
export class AwardPopouts {
  private readonly nodes = new Set<Node>();

  constructor(private readonly root: Node) {}

  /** A row hands its own over, once; from then on it is drawn above all rows. */
  pushAwardNode(node: Node): void {
    node.active = false;
    this.nodes.add(node);
    this.root.addChild(node);
  }

  /** Shows one at the anchor and hides all others; the second time it hides this one as well. */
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
