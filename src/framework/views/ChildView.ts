/*
 * Lets a view work on nodes that already exist in its parent. The constructor registers the child
 * with the parent, `bindNode` hands it its node, and `destroy` removes the registration before
 * `vm_destroy` runs. The prefab paths and the open and close hooks throw here, because they don't
 * apply to a child.
 */
import type { Node } from '#engine/Node';
import type { PrefabNodes } from '../generated/PrefabNodes';
import { Logger } from '../host/Logger';
import { GameUtils } from '../utils/GameUtils';
import { BaseView } from './BaseView';

/** A view for a part of another view's nodes. It is destroyed together with its parent. */
export abstract class ChildView<Template extends keyof PrefabNodes = never> extends BaseView<Template> {
  constructor(readonly parentView?: BaseView) {
    super();
    // Without a parent nothing is registered, so `isClosing` stays false and the view needs its
    // own call to `destroy`.
    if (parentView) parentView.addChildView(this);
    else if (GameUtils.isTest()) Logger.debug(`${this.viewClassName} parent is null`);
  }

  bindNode(node: Node): void {
    this.vm_init(node);
  }

  show(): void {
    if (this.node && !this.node.active) this.node.active = true;
  }

  hide(): void {
    if (this.node?.active) this.node.active = false;
  }

  destroy(): void {
    this.parentView?.removeChildView(this);
    this.vm_destroy();
  }

  override get isClosing(): boolean {
    return this.parentView?.isClosing ?? false;
  }

  override viewPrefabDirectory(): string {
    throw new Error('Child View should not call -viewPrefabDirectory method.');
  }

  override get viewPrefabPath(): string {
    throw new Error('Child View should not call -viewPrefabPath method.');
  }

  override onOpen(): void {
    throw new Error('Child View should not call -onOpen method.');
  }

  override onClose(): void {
    throw new Error('Child View should not call -onClose method.');
  }

  protected override releaseTemplate(): void {}
}
