import { opacityOf } from '#engine/components/Opacity';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { waitAtMost } from '../waitAtMost';

/** Seconds that something waits for its pictures, and in which it comes then. */
const [PATIENCE, FADE] = [5, 0.15];

/** For nodes that would be empty plates without their pictures: they cannot be seen until those are there, or take long. */
export const revealWithTimeout = (what: string, pictures: Promise<unknown>, nodes: readonly Node[]): Promise<void> =>
  revealAfterLoading(waitAtMost(PATIENCE, what, pictures), nodes);

/** For nodes that say nothing without their pictures: they wait, however long it takes, and hear no touch meanwhile. */
export async function revealAfterLoading(pictures: Promise<unknown>, nodes: readonly Node[]): Promise<void> {
  for (const node of nodes) {
    opacityOf(node).opacity = 0;
    node.inputPaused = true;
  }
  await pictures;
  for (const node of nodes) {
    if (!node.isValid) continue;
    node.inputPaused = false;
    tween(opacityOf(node)).to(FADE, { opacity: 255 }).start();
  }
}
