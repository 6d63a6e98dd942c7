import { downloadPart } from '../assets/downloadPart';

// biome-ignore lint/suspicious/noExplicitAny: classes take whatever arguments they like
export type NewClass<T extends object = object> = new (...args: any[]) => T;
// biome-ignore lint/suspicious/noExplicitAny: classes take whatever arguments they like
export type AnyClass<T extends object = object> = abstract new (...args: any[]) => T;

const classes = new Map<string, NewClass>();
const names = new Map<unknown, string>();

/**
 * Registers a class under a name. The name is written as text, because the build shortens the names of classes.
 * A class can have only one name. If you need several, register a subclass for each.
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

/** Returns the registered name of a class, or of an object's class. Ignores the names of base classes. */
export function nameOf(classOrObject: object | undefined): string | undefined {
  if (!classOrObject) return undefined;
  return names.get(typeof classOrObject === 'function' ? classOrObject : classOrObject.constructor);
}

/**
 * Creates an instance of a class. `type` is the class or its registered name. Returns undefined if the name is not
 * registered.
 */
export function createInstance<T extends object>(type: NewClass<T> | string, ...args: unknown[]): T | undefined {
  const found = typeof type === 'string' ? (classes.get(type) as NewClass<T> | undefined) : type;
  return found && new found(...args);
}

type Load = () => Promise<unknown>;
const lazyLoads = new Map<string, Load>();
const pendingLoads = new Map<string, Promise<unknown>>();

/**
 * Registers classes whose code `loadClass` downloads when it is needed. `loads` maps their names to the download
 * functions.
 */
export function registerLazyClasses(loads: Readonly<Record<string, Load>>): void {
  for (const [name, load] of Object.entries(loads)) lazyLoads.set(name, load);
}

/** Downloads the code of a class. Returns undefined if it is loaded already, or if the class is unknown. */
export function loadClass(name: string): Promise<unknown> | undefined {
  const load = lazyLoads.get(name);
  if (!load || classes.has(name)) return undefined;
  const pendingLoad = pendingLoads.get(name) ?? downloadPart(load).finally(() => pendingLoads.delete(name));
  pendingLoads.set(name, pendingLoad);
  return pendingLoad;
}
