import type { Node } from '../Node';

/** Calls a method of a component; prefabs list these where no code listens. */
export interface EventHandler {
  readonly node: Node | undefined;
  /** The component's registered name. */
  readonly component: string;
  readonly method: string;
  /** Handed to the method as its last argument. */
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
