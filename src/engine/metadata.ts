import type { Component } from './Component';

/** Options of the `@component` decorator. */
export interface ComponentOptions {
  /**
   * Components with a lower order are loaded, started and updated first. By default, the order of the base class, or 0.
   */
  readonly order?: number;
  /** True if a node can have only one component of this class. */
  readonly single?: boolean;
  /** Components that are added to the node automatically if they are missing. */
  readonly requires?: readonly ComponentClass[];
}

// biome-ignore lint/suspicious/noExplicitAny: an abstract base may take arguments
export type ComponentClass<T extends Component = Component> = abstract new (...args: any[]) => T;
export type NewComponent<T extends Component = Component> = new () => T;

const classes = new Map<string, NewComponent>();
const names = new Map<unknown, string>();
const options = new Map<unknown, ComponentOptions>();
const fields = new Map<object, string[]>();

/** Decorator that registers a component class by name. Prefabs use this name, and `getComponent()` accepts it. */
export function component(name: string, settings: ComponentOptions = {}) {
  return (type: NewComponent): void => {
    const other = classes.get(name);
    if (other && other !== type) throw new Error(`Two component classes are registered as "${name}".`);
    classes.set(name, type);
    names.set(type, name);
    options.set(type, settings);
  };
}

/** Decorator for fields that prefabs can set and that are copied with the node. */
export function stored(prototype: object, key: string): void {
  const own = fields.get(prototype);
  if (own) own.push(key);
  else fields.set(prototype, [key]);
}

/** Creates a decorator for stored fields. `react` is called each time the field gets a different value. */
export const storedWithReaction =
  <T extends object>(react: (component: T) => void) =>
  (prototype: T, key: string): void => {
    stored(prototype, key);
    const slot = `$${key}`;
    Object.defineProperty(prototype, key, {
      configurable: true,
      enumerable: true,
      get(this: Record<string, unknown>) {
        return this[slot];
      },
      set(this: Record<string, unknown> & T, value: unknown) {
        if (this[slot] === value) return;
        Reflect.set(this, slot, value);
        react(this);
      },
    });
  };

/** Decorator for stored fields that change how the component looks. A new value draws the node again. */
export const drawn = storedWithReaction((component: Component) => component.redraw());

export const componentByName = (name: string): NewComponent | undefined => classes.get(name);
export const nameOfComponent = (type: unknown): string | undefined => names.get(type);

/**
 * Returns the options that were set for exactly this class. Subclasses inherit only the `order`, which
 * `executionOrderOf()` returns.
 */
export function optionsOf(type: unknown): ComponentOptions {
  return options.get(type) ?? {};
}

export function executionOrderOf(type: unknown): number {
  for (let each = type; typeof each === 'function'; each = Object.getPrototypeOf(each)) {
    const order = options.get(each)?.order;
    if (order !== undefined) return order;
  }
  return 0;
}

/** Returns the names of all stored fields of a component. Those of the base class come first. */
export function storedFields(prototype: object): readonly string[] {
  const chain: string[][] = [];
  for (let each: object | null = prototype; each; each = Object.getPrototypeOf(each)) {
    const own = fields.get(each);
    if (own) chain.unshift(own);
  }
  return [...new Set(chain.flat())];
}
