import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';
import { NodeEvent } from '#engine/Node';

/** Makes its node smaller when what it holds grows wider than its room. */
@component('FitWidth', { single: true })
export class FitWidth extends Component {
  @stored room = 0;

  override onLoad(): void {
    this.node.on(NodeEvent.Size, this.fit, this);
    this.fit();
  }

  private fit(): void {
    this.node.scale = Math.min(1, this.room / Math.max(1, this.node.width));
  }
}
