import { setTimeout as pause } from 'node:timers/promises';
import { build } from './build';

/*
 * Makes single bundles while the whole build still goes on: tools/contentOnDemand.ts sends the names of those for which a
 * page waits. Most of a small build is the reading of all recipes, so it stays, and reads them before anybody waits.
 */

/** Milliseconds. */
const LOOK = 200;

const asked = new Set<string>();
process.on('message', (bundle: string) => asked.add(bundle));
while (process.connected) {
  const wanted = new Set(asked);
  asked.clear();
  await build((bundle) => wanted.has(bundle), undefined, true);
  while (process.connected && !asked.size) await pause(LOOK);
  // A screen asks for several.
  await pause(LOOK);
}
