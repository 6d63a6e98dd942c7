import type { Component } from './Component';

/** What the engine knows of a component class beyond its code. */
export interface ComponentOptions {
  /** Components with a lower order wake, start and update earlier; 0 for most. */
  readonly order?: number;
  /** At most one of this class on a node. */
  readonly single?: boolean;
  /** Added to the node when missing. */
  readonly requires?: readonly ComponentClass[];
}

// biome-ignore lint/suspicious/noExplicitAny: an abstract base may take arguments
export type ComponentClass<T extends Component = Component> = abstract new (...args: any[]) => T;
export type NewComponent<T extends Component = Component> = new () => T;

const classes = new Map<string, NewComponent>();
const names = new Map<unknown, string>();
const options = new Map<unknown, ComponentOptions>();
const fields = new Map<object, string[]>();

/** Registers a component class under the name by which prefabs and look-ups know it. */
export function component(name: string, settings: ComponentOptions = {}) {
  return (type: NewComponent): void => {
    const other = classes.get(name);
    if (other && other !== type) throw new Error(`Two component classes are called "${name}".`);
    classes.set(name, type);
    names.set(type, name);
    options.set(type, settings);
  };
}

/** Marks a field that prefabs may set and clones copy. */
export function stored(prototype: object, key: string): void {
  const own = fields.get(prototype);
  if (own) own.push(key);
  else fields.set(prototype, [key]);
}

/** A stored field that makes its component do something when it gets another value. */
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

/** A stored field that shows on the screen: writing another value redraws the node. */
export const drawn = storedWithReaction((component: Component) => component.redraw());

export const componentByName = (name: string): NewComponent | undefined => classes.get(name);
export const nameOfComponent = (type: unknown): string | undefined => names.get(type);

/** Options are those of the class itself; only the order is inherited. */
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

/** All stored fields of a component, those of its base classes first. */
export function storedFields(prototype: object): readonly string[] {
  const chain: string[][] = [];
  for (let each: object | null = prototype; each; each = Object.getPrototypeOf(each)) {
    const own = fields.get(each);
    if (own) chain.unshift(own);
  }
  return [...new Set(chain.flat())];
}
