import { setTimeout as pause } from 'node:timers/promises';
import { build } from './build';

/*
 * Makes single bundles while the whole build still goes on: tools/contentOnDemand.ts sends the names of those for which a
 * page waits. Most of a small build is the reading of all recipes, so it stays, and reads them before anybody waits.
 */

/** Milliseconds. */
const POLL_INTERVAL_MS = 200;

const requested = new Set<string>();
process.on('message', (bundle: string) => requested.add(bundle));
while (process.connected) {
  const wanted = new Set(requested);
  requested.clear();
  await build((bundle) => wanted.has(bundle), undefined, true);
  while (process.connected && !requested.size) await pause(POLL_INTERVAL_MS);
  // A screen asks for several.
  await pause(POLL_INTERVAL_MS);
}
