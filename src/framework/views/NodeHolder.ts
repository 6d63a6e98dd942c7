import type { Component } from '#engine/Component';
import { type ComponentClass, component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { ObjectHolder } from './ObjectHolder';

/** The nodes of a prefab that code can find by name. */
@component('NodeHolder', { single: true })
export class NodeHolder extends ObjectHolder<Node> {
  @stored referenceClassName = '';
  @stored nodes: readonly (Node | undefined)[] = [];

  /**
   * Name of the class for `getRef()`, without "Ref" at the end. By default it is made from the name of the node:
   * "close_btn" becomes "closeBtn".
   */
  get refClassName(): string {
    if (this.referenceClassName) return this.referenceClassName;
    const [first = '', ...rest] = this.node.name.split('_');
    return first + rest.map((word) => word.charAt(0).toUpperCase() + word.slice(1)).join('');
  }

  hasRef(): boolean {
    return this.referenceClassName !== '';
  }

  getNodeWithName(name: string): Node | undefined {
    return this.getObjectWithName(name);
  }

  getComponentWithName<T extends Component>(name: string, type: ComponentClass<T>): T | undefined {
    return this.getNodeWithName(name)?.getComponent(type);
  }

  override objectsForMap(): readonly (Node | undefined)[] {
    return this.nodes;
  }
}
