import { Component } from '../Component';
import { component } from '../metadata';
import { type Touch, TouchEvent } from '../Touches';

/**
 * Blocks touches on its node: the nodes below do not get them, except in the capture phase. Set `enabled` to false to
 * switch it off.
 */
@component('BlockInput', { single: true })
export class BlockInput extends Component {
  override onEnable(): void {
    for (const type of Object.values(TouchEvent)) this.node.on(type, this.swallow, this);
  }

  override onDisable(): void {
    for (const type of Object.values(TouchEvent)) this.node.off(type, this.swallow, this);
  }

  private swallow(touch: Touch): void {
    touch.stopPropagation();
  }
}
