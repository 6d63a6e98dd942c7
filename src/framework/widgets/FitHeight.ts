import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';
import { type Node, NodeEvent } from '#engine/Node';

/** Scales its node down if it is higher than its parent without `margins`. */
@component('FitHeight', { single: true })
export class FitHeight extends Component {
  /** Height above and below the node in total. */
  @stored margins = 0;
  private parent: Node | undefined;

  override onLoad(): void {
    this.parent = this.node.parent;
    this.parent?.on(NodeEvent.Size, this.fit, this);
    this.fit();
  }

  override onDestroy(): void {
    this.parent?.off(NodeEvent.Size, this.fit, this);
  }

  private fit(): void {
    const height = (this.parent?.height ?? 0) - this.margins;
    this.node.scale = Math.min(1, height / this.node.height);
  }
}
