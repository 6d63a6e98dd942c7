import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';
import { NodeEvent } from '#engine/Node';

/** Scales its node down if it is wider than `room`, the available width. */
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
