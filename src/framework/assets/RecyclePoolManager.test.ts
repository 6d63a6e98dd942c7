/*
 * Checks preloading through `RecyclePoolManager` on a headless stage, once with a prefab that
 * loads at once and once with a prefab that becomes available later.
 */
import { expect, test, vi } from 'vitest';
import { node } from '#engine/prefab/builder';
import { Stage } from '#hosts/headless/Stage';
import { RecyclePoolManager } from './RecyclePoolManager';
import { retryNow } from './retryUntilLoaded';

const SPARK = 'gameassets/sparks/spark';

test.each([
  ['available', false, 0],
  ['late', true, 2],
])('resolves after the first attempt if a prefab is %s, and reports a late one', async (_, isLate, calls) => {
  const stage = new Stage();
  stage.prefab(SPARK, node('spark'));
  const bring = isLate ? stage.makeUnavailable(SPARK) : () => {};
  const pools = stage.entry.getManager(RecyclePoolManager) ?? expect.fail();
  const arrive = vi.fn();
  // Two boards request the same prefab.
  for (let board = 0; board < 2; board++) await pools.preloadRecyclePrefab(SPARK, arrive);
  // Holds in both cases: the late prefab is still missing, and nobody has been told about an
  // arrival yet.
  expect([pools.isPrefabLoaded(SPARK), arrive.mock.calls.length]).toEqual([!isLate, 0]);
  bring();
  // Ends the pause before the next attempt. Both boards wait for the same load, so its success
  // calls `arrive` twice.
  retryNow();
  await stage.frames(2);
  expect([pools.syncDequeueReuseNode(SPARK)?.name, arrive.mock.calls.length]).toEqual(['spark', calls]);
});
