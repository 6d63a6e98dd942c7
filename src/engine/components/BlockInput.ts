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
    for (const type of Object.values(TouchEvent)) this.node.on(type, this.stopTouch, this);
  }

  override onDisable(): void {
    for (const type of Object.values(TouchEvent)) this.node.off(type, this.stopTouch, this);
  }

  private stopTouch(touch: Touch): void {
    touch.stopPropagation();
  }
}
