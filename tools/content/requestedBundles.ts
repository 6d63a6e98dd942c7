import { setTimeout as pause } from 'node:timers/promises';
import { build } from './build';

/*
 * Builds single bundles while the whole build is still running. tools/contentOnDemand.ts sends the names of bundles
 * that a page needs now.
 * A small build mostly reads descriptions of content. So this process starts early and keeps running.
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
