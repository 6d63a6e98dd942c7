import { Component } from '#engine/Component';
import { component } from '#engine/metadata';
import { LifeCycleType } from '../constants/FrameworkDefine';

/** Emits the events of `LifeCycleType` on its node, so that a view can listen to them. */
@component('LifeCycleListener', { single: true })
export class LifeCycleListener extends Component {
  override onLoad(): void {
    this.node.emit(LifeCycleType.Load, this);
  }

  override start(): void {
    this.node.emit(LifeCycleType.Start, this);
  }

  override onEnable(): void {
    this.node.emit(LifeCycleType.Active, this);
  }

  override onDisable(): void {
    this.node.emit(LifeCycleType.Inactive, this);
  }
}
