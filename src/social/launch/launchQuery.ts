import { PlatformManager } from '#platform/PlatformManager';

/*
 * What the link says by which the game was opened. Anybody can write a link: its values are wishes, and only the
 * server knows whether they can be granted.
 */

export const launchQuery = (): Readonly<Record<string, string>> =>
  PlatformManager.instance.platform?.getLaunchQuery() ?? {};

/**
 * The named values, if the link has them all. It loses them with that, so a reload does not act on them again: take
 * them when they can be acted on, and keep them until that is done.
 */
export function takeFromLink<Name extends string>(...names: readonly Name[]): Record<Name, string> | undefined {
  const query = launchQuery();
  if (!names.every((name) => query[name])) return undefined;
  PlatformManager.instance.platform?.forgetLaunchQuery(names);
  return Object.fromEntries(names.map((name) => [name, query[name]])) as Record<Name, string>;
}
