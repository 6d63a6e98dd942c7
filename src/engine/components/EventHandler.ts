import type { Node } from '../Node';

/** A method call that is stored in a prefab, for example for the click of a button. */
export interface EventHandler {
  readonly node: Node | undefined;
  /** Registered name of the component that has the method. */
  readonly component: string;
  readonly method: string;
  /** Passed to the method as the last argument. */
  readonly data?: string | undefined;
}

export function callHandlers(handlers: readonly EventHandler[], ...args: unknown[]): void {
  for (const { node, component, method, data } of handlers) {
    if (!node?.isValid) continue;
    const target = node.getComponent(component) as unknown as Record<string, unknown> | undefined;
    const run = target?.[method];
    if (typeof run !== 'function') throw new Error(`"${node.path}" has no ${component}.${method} to call.`);
    run.apply(target, data === undefined ? args : [...args, data]);
  }
}
