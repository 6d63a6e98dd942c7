import { Component } from '../Component';
import { Change, changes } from '../changes';
import { component, drawn, stored } from '../metadata';
import { type Node, NodeEvent } from '../Node';

/** How solid a node and all below it are drawn, from 0 to 255; a node without it is solid. */
@component('Opacity', { single: true })
export class Opacity extends Component {
  /** Fades all as one picture, so that nothing hidden behind other things shows through; for popups. */
  @drawn together = false;
  private value = 255;

  @stored
  get opacity(): number {
    return this.value;
  }

  set opacity(opacity: number) {
    const value = Math.min(255, Math.max(0, opacity));
    if (value === this.value) return;
    this.value = value;
    if (!this.node) return;
    changes.mark(this.node, Change.Opacity);
    this.node.emit(NodeEvent.Opacity, value);
  }
}

/** That of the node, which has one from now on. */
export const opacityOf = (node: Node): Opacity => node.getComponent(Opacity) ?? node.addComponent(Opacity);
