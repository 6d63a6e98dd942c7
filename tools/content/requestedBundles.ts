import { setTimeout as pause } from 'node:timers/promises';
import { build } from './build';

/*
 * Builds single bundles while the whole build is still running. tools/contentOnDemand.ts sends their names.
 * This process keeps running, so that it loads the modules of the content only once.
 */

const POLL_INTERVAL_MS = 200;

const requested = new Set<string>();
process.on('message', (bundle: string) => requested.add(bundle));
while (process.connected) {
  const wanted = new Set(requested);
  requested.clear();
  await build((bundle) => wanted.has(bundle), undefined, true);
  while (process.connected && !requested.size) await pause(POLL_INTERVAL_MS);
  // Waits for more names, because a window usually needs several bundles.
  await pause(POLL_INTERVAL_MS);
}
