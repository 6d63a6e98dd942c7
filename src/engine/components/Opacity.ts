import { Component } from '../Component';
import { Change, changes } from '../changes';
import { clamp } from '../math';
import { component, drawn, stored } from '../metadata';
import { type Node, NodeEvent } from '../Node';

/** Opacity of a node and its descendants, from 0 (invisible) to 255. */
@component('Opacity', { single: true })
export class Opacity extends Component {
  /**
   * True to fade the node and its descendants like one picture. Otherwise covered parts become visible while a window
   * fades.
   */
  @drawn together = false;
  private value = 255;

  @stored
  get opacity(): number {
    return this.value;
  }

  set opacity(opacity: number) {
    const value = clamp(opacity, 0, 255);
    if (value === this.value) return;
    this.value = value;
    if (!this.node) return;
    changes.mark(this.node, Change.Opacity);
    this.node.emit(NodeEvent.Opacity, value);
  }
}

export const opacityOf = (node: Node): Opacity => node.getComponent(Opacity) ?? node.addComponent(Opacity);
