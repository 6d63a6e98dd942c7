import { setTimeout as pause } from 'node:timers/promises';
import { build } from './build';

/*
 * Makes single bundles while the whole build still goes on: tools/laterContent.ts sends the names of those for which a
 * page waits. It stays, since most of a small build is the reading of all recipes.
 */

/** Milliseconds in which a screen asks for all that it needs. */
const GATHER = 200;

const asked = new Set<string>();
let isBuilding = false;

process.on('message', (bundle: string) => {
  asked.add(bundle);
  if (!isBuilding) void work();
});

async function work(): Promise<void> {
  isBuilding = true;
  while (asked.size) {
    await pause(GATHER);
    const wanted = new Set(asked);
    asked.clear();
    await build((bundle) => wanted.has(bundle), undefined, true);
  }
  isBuilding = false;
}
