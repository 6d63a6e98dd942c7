/*
 * Passes each swarm from `collect` to the pass as an animation, then offers the tutorial about
 * collecting.
 */
import { startGuide } from '#common/guides';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import type { Collected } from '../collecting/CollectingController';
import { POINTS_TIMING } from '../collecting/pointsTiming';

/** Animates the points of collected butterflies to the pass. */
export function showButterflies({ swarms }: Collected, from: Point): void {
  for (const { points, isSpecial: special = false } of swarms) {
    const options = { ...POINTS_TIMING, prefabName: 'bf_animation', arc: true, special } as const;
    Entry.getController('ButterFlyPassCardViewController')?.announce(points, from, options);
  }
  // Depends only on the swarms, so the tutorial is requested even if there is no pass controller.
  if (swarms.length) startGuide('checkButterFlyCollectGuide');
}
