import { downloadPart } from './downloadPart';

// biome-ignore lint/suspicious/noExplicitAny: classes take whatever arguments they like
export type NewClass<T extends object = object> = new (...args: any[]) => T;
// biome-ignore lint/suspicious/noExplicitAny: classes take whatever arguments they like
export type AnyClass<T extends object = object> = abstract new (...args: any[]) => T;

const classes = new Map<string, NewClass>();
const names = new Map<unknown, string>();

/**
 * Registers a class under its written name: built code has no other. A family of classes that differ only in values
 * registers one small subclass for each of its names.
 */
export function registerClass(name: string) {
  return (type: NewClass): void => {
    const other = classes.get(name);
    if (other && other !== type) throw new Error(`Two classes are called "${name}".`);
    const earlier = names.get(type);
    if (earlier !== undefined && earlier !== name) throw new Error(`"${earlier}" cannot be called "${name}" as well.`);
    classes.set(name, type);
    names.set(type, name);
  };
}

export const classByName = (name: string): NewClass | undefined => classes.get(name);

/** The name of exactly this class, or of the object's class; a base class's name does not count. */
export function nameOf(classOrObject: object | undefined): string | undefined {
  if (!classOrObject) return undefined;
  return names.get(typeof classOrObject === 'function' ? classOrObject : classOrObject.constructor);
}

/** Nothing when the name is not registered. */
export function createInstance<T extends object>(type: NewClass<T> | string, ...args: unknown[]): T | undefined {
  const found = typeof type === 'string' ? (classes.get(type) as NewClass<T> | undefined) : type;
  return found && new found(...args);
}

type Load = () => Promise<unknown>;
const later = new Map<string, Load>();
const coming = new Map<string, Promise<unknown>>();

/** Classes whose code is downloaded when somebody first needs them. */
export function registerLazyClasses(loads: Readonly<Record<string, Load>>): void {
  for (const [name, load] of Object.entries(loads)) later.set(name, load);
}

/** Nothing to wait for when the class is there, or not in the game at all. */
export function loadClass(name: string): Promise<unknown> | undefined {
  const load = later.get(name);
  if (!load || classes.has(name)) return undefined;
  const underWay = coming.get(name) ?? downloadPart(load).finally(() => coming.delete(name));
  coming.set(name, underWay);
  return underWay;
}
