import type { Node } from '#engine/Node';
import { ViewLayer } from '../constants/FrameworkDefine';
import type { BaseView } from './BaseView';
import type { BaseViewController } from './BaseViewController';
import { MainUI } from './MainUI';

interface HiddenNode {
  /** True if the node becomes active again when it is uncovered. */
  wasActive: boolean;
  /** Controllers of the views that cover the node. */
  readonly coveredBy: Set<BaseViewController>;
}

/** Nodes that are hidden because one or more views cover them. */
export class HiddenNodes {
  private readonly nodes = new Map<Node, HiddenNode>();

  /** Hides all nodes behind a view and its mask, so that they are not drawn. */
  hideBelow(controller: BaseViewController, view: BaseView, hasMask: boolean): void {
    const ownLayer = view.viewOptions?.viewLayer ?? ViewLayer.Content;
    const hide = (node: Node) => {
      const hiddenNode = this.nodes.get(node) ?? { wasActive: node.active, coveredBy: new Set() };
      hiddenNode.coveredBy.add(controller);
      this.nodes.set(node, hiddenNode);
      node.active = false;
    };
    MainUI.forEach((container, layer) => {
      if (layer < ownLayer) hide(container);
      if (layer !== ownLayer) return;
      container.children.slice(0, Math.max(0, view.boundNode.siblingIndex - (hasMask ? 1 : 0))).forEach(hide);
    });
  }

  /** Shows the nodes again that only this view covers. */
  restore(controller: BaseViewController): void {
    for (const [node, { wasActive, coveredBy }] of this.nodes) {
      if (!coveredBy.delete(controller) || coveredBy.size) continue;
      this.nodes.delete(node);
      if (node.isValid) node.active = wasActive;
    }
  }

  restoreAll(): void {
    for (const { coveredBy } of [...this.nodes.values()])
      for (const controller of [...coveredBy]) this.restore(controller);
  }

  /** Call this when a view opens. Its node then no longer counts as hidden. */
  forget(view: BaseView): void {
    this.nodes.delete(view.boundNode);
  }

  /**
   * Call this when a view closes. If another view has hidden its node, the node then stays inactive when it is
   * uncovered. Returns true if the view was open, but hidden by another one.
   */
  markClosed(view: BaseView): boolean {
    if (!view.isValid()) return false;
    const { boundNode: node } = view;
    const hiddenNode = this.nodes.get(node);
    const isOpen = hiddenNode
      ? hiddenNode.wasActive
      : node.active && node.parent !== undefined && this.nodes.has(node.parent);
    if (hiddenNode) hiddenNode.wasActive = false;
    return isOpen;
  }

  /** If a view was covered during its opening animation, keeps it hidden until it is uncovered. */
  markOpen(view: BaseView): void {
    const hiddenNode = view.isValid() ? this.nodes.get(view.boundNode) : undefined;
    if (!hiddenNode) return;
    hiddenNode.wasActive = true;
    view.boundNode.active = false;
  }
}
