import { PlatformManager } from '#platform/PlatformManager';

/*
 * Returns the parameters of the last link that opened the game, without those that were already removed from the
 * address. Anyone can write a link, so the server must check its values.
 */

export const launchQuery = (): Readonly<Record<string, string>> =>
  PlatformManager.instance.platform?.getLaunchQuery() ?? {};

/**
 * Returns the named parameters if the link has all of them, and removes them from the address. So they are not used
 * again after a reload.
 * Call it only when the parameters can be used now.
 */
export function takeFromLink<Name extends string>(...names: readonly Name[]): Record<Name, string> | undefined {
  const query = launchQuery();
  if (!names.every((name) => query[name])) return undefined;
  PlatformManager.instance.platform?.removeLaunchQuery(names);
  return Object.fromEntries(names.map((name) => [name, query[name]])) as Record<Name, string>;
}
