import type { Component } from './Component';
import { executionOrderOf } from './metadata';
import type { Node } from './Node';
import { Scheduler } from './Scheduler';

type Hook = 'update' | 'lateUpdate';

/** Calls the lifecycle methods of all components in the right order. */
class ComponentLifecycle {
  readonly scheduler = new Scheduler();
  /** Called with the errors of components, timers and tweens. Throws them by default. */
  report: (error: unknown) => void = (error) => {
    throw error;
  };
  private pendingStarts: Component[] = [];
  private readonly running: Record<Hook, Component[]> = { update: [], lateUpdate: [] };

  guard(run: () => void): void {
    try {
      run();
    } catch (error) {
      this.report(error);
    }
  }

  /**
   * Activates a node and its active descendants: loads all their components, then enables them. Components with a lower
   * `order` come first. If the `order` is the same, parents come before their children.
   */
  activate(root: Node): void {
    const components: Component[] = [];
    root.walk((node) => {
      if (!node.active) return false;
      node.setActiveInHierarchy(true);
      components.push(...node.components);
      return true;
    });
    sortByOrder(components);
    for (const each of components) this.load(each);
    for (const each of components) this.enable(each);
  }

  deactivate(root: Node): void {
    const components: Component[] = [];
    root.walk((node) => {
      if (!node.activeInHierarchy) return false;
      node.setActiveInHierarchy(false);
      components.push(...node.components);
      return true;
    });
    for (const each of sortByOrder(components)) this.disable(each);
  }

  load(component: Component): void {
    if (component.state.loaded || !component.isValid || !component.node.activeInHierarchy) return;
    component.state.loaded = true;
    this.guard(() => component.onLoad());
  }

  enable(component: Component): void {
    const { state } = component;
    if (state.running || !state.loaded || !component.enabled) return;
    if (!component.isValid || !component.node.activeInHierarchy) return;
    state.running = true;
    if (!state.started) this.pendingStarts.push(component);
    if (component.update) this.add('update', component);
    if (component.lateUpdate) this.add('lateUpdate', component);
    this.guard(() => component.onEnable());
  }

  disable(component: Component): void {
    const { state } = component;
    if (!state.running) return;
    state.running = false;
    if (component.update) this.remove('update', component);
    if (component.lateUpdate) this.remove('lateUpdate', component);
    this.guard(() => component.onDisable());
  }

  destroy(component: Component): void {
    this.disable(component);
    if (component.state.loaded) this.guard(() => component.onDestroy());
    if (component.afterDestroy) this.guard(() => component.afterDestroy?.());
    this.scheduler.cancelAll(component);
  }

  startPending(): void {
    // `start()` can activate other components. They start in the same frame.
    while (this.pendingStarts.length) {
      const starting = sortByOrder(this.pendingStarts);
      this.pendingStarts = [];
      for (const component of starting) {
        const { state } = component;
        if (!state.running || state.started) continue;
        state.started = true;
        this.guard(() => component.start());
      }
    }
  }

  run(hook: Hook, dt: number): void {
    for (const component of this.running[hook]) {
      if (component.state.running) this.guard(() => component[hook]?.(dt));
    }
  }

  get runningCount(): number {
    return this.running.update.length + this.running.lateUpdate.length;
  }

  reset(): void {
    this.pendingStarts = [];
    this.running.update = [];
    this.running.lateUpdate = [];
    this.scheduler.cancelAll();
  }

  /** Creates a new array, because `run()` may be iterating over the old one. */
  private add(hook: Hook, component: Component): void {
    this.running[hook] = sortByOrder([...this.running[hook], component]);
  }

  private remove(hook: Hook, component: Component): void {
    this.running[hook] = this.running[hook].filter((each) => each !== component);
  }
}

function sortByOrder(components: Component[]): Component[] {
  return components.sort((a, b) => executionOrderOf(a.constructor) - executionOrderOf(b.constructor));
}

export const lifecycle = new ComponentLifecycle();
