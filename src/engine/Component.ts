import { Change, changes } from './changes';
import { lifecycle } from './lifecycle';
import type { ComponentClass } from './metadata';
import type { Node } from './Node';
import type { TimerId } from './Scheduler';

/**
 * Base class for what a node does or shows. Order of the calls: constructor, `onLoad` when the node is active in the
 * scene for the first time, `onEnable`, `start` before the first `update`, `onDisable`, `onDestroy`.
 */
export abstract class Component {
  /** The node that owns this component. Set directly after the constructor, so the constructor cannot use it. */
  node!: Node;
  /** State of the lifecycle. Only the engine changes it. */
  readonly state = { loaded: false, running: false, started: false, destroyed: false, enabled: true };

  get isValid(): boolean {
    return !this.state.destroyed;
  }

  get enabled(): boolean {
    return this.state.enabled;
  }

  set enabled(enabled: boolean) {
    if (this.state.enabled === enabled) return;
    this.state.enabled = enabled;
    this.redraw();
    if (enabled) lifecycle.enable(this);
    else lifecycle.disable(this);
  }

  onLoad(): void {}
  onEnable(): void {}
  start(): void {}
  onDisable(): void {}
  onDestroy(): void {}
  /**
   * Called when the component is destroyed, even if `onLoad` was never called. In that case, `onDestroy` is skipped.
   * Otherwise `onDestroy` is called first.
   */
  afterDestroy?(): void;
  update?(dt: number): void;
  lateUpdate?(dt: number): void;

  getComponent<T extends Component>(type: ComponentClass<T>): T | undefined {
    return this.node.getComponent(type);
  }

  /** Calls `run` once after `delay` seconds of game time. A destroyed component cancels its timers. */
  scheduleOnce(delay: number, run: () => void): TimerId {
    return lifecycle.scheduler.once(delay, run, this);
  }

  schedule(interval: number, run: (elapsed: number) => void, delay = interval): TimerId {
    return lifecycle.scheduler.every(interval, run, delay, this);
  }

  /** Marks the node as changed, so that the renderer draws it again. */
  redraw(): void {
    if (this.node) changes.mark(this.node, Change.Content);
  }

  destroy(): void {
    if (this.state.destroyed) return;
    this.state.destroyed = true;
    lifecycle.destroy(this);
    this.node.removeComponent(this);
  }
}
