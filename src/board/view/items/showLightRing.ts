/*
 * Restarts a 0.3-second effect in which the `ring` child grows and fades, and is then hidden.
 */
import { opacityOf } from '#engine/components/Opacity';
import type { Node } from '#engine/Node';
import { tween, tweens } from '#engine/Tween';

const RING_SIZE = 80;

/** Animates a ring of light that grows around a node. */
export function showLightRing(owner: Node): void {
  const ring = owner.child('ring');
  if (!ring) return;
  const opacity = opacityOf(ring);
  // A ring that is still running would go on changing the scale and opacity set below, and would
  // hide the new ring too early.
  for (const target of [ring, opacity]) tweens.stopAllByTarget(target);
  ring.active = true;
  // Starts at 20 / 80 = 0.25 and grows to 104 / 80 = 1.3.
  ring.scale = 20 / RING_SIZE;
  opacity.opacity = 255;
  tween(ring)
    .to(0.3, { scale: 104 / RING_SIZE }, { easing: 'quadOut' })
    .call(() => {
      ring.active = false;
    })
    .start();
  tween(opacity).to(0.3, { opacity: 0 }, { easing: 'quadIn' }).start();
}
