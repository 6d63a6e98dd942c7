import { Component } from '#engine/Component';
import { component } from '#engine/metadata';

/** Hands each frame of its node to something that is no component, such as a view. */
@component('NodeUpdateListener')
export class NodeUpdateListener extends Component {
  onUpdate: ((dt: number) => void) | undefined;

  override update(dt: number): void {
    this.onUpdate?.(dt);
  }
}
