import { Change, changes } from './changes';
import { lifecycle } from './lifecycle';
import type { ComponentClass } from './metadata';
import type { Node } from './Node';
import type { TimerId } from './Scheduler';

/**
 * A behaviour or picture of a node. Life: constructed, `onLoad` once when first active in the scene, `onEnable`,
 * `start` before the first update, `onDisable`, `onDestroy`.
 */
export abstract class Component {
  /** Set by the node that owns this component, before anything else happens. */
  node!: Node;
  /** Where this component stands in its life; the engine's own. */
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
  /** The very end, also of what never loaded: whoever waits for something here gets his answer. */
  onGone?(): void;
  update?(dt: number): void;
  lateUpdate?(dt: number): void;

  getComponent<T extends Component>(type: ComponentClass<T>): T | undefined {
    return this.node.getComponent(type);
  }

  /** Runs once after `delay` seconds of frame time, unless this component is destroyed before. */
  scheduleOnce(delay: number, run: () => void): TimerId {
    return lifecycle.scheduler.once(delay, run, this);
  }

  schedule(interval: number, run: (elapsed: number) => void, delay = interval): TimerId {
    return lifecycle.scheduler.every(interval, run, delay, this);
  }

  /** Tells the renderer that the picture of this component changed. */
  redraw(): void {
    if (this.node) changes.mark(this.node, Change.Content);
  }

  destroy(): void {
    if (this.state.destroyed) return;
    this.state.destroyed = true;
    lifecycle.destroy(this);
    this.node.forget(this);
  }
}
