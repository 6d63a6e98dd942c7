import { Component } from '#engine/Component';
import { component } from '#engine/metadata';

/** Calls a function in every frame, for classes that are no components, such as views. */
@component('NodeUpdateListener')
export class NodeUpdateListener extends Component {
  onUpdate: ((dt: number) => void) | undefined;

  override update(dt: number): void {
    this.onUpdate?.(dt);
  }
}
