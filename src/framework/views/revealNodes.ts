import { opacityOf } from '#engine/components/Opacity';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { waitAtMost } from '../async/waitAtMost';

const [MAX_WAIT_SECONDS, FADE_SECONDS] = [5, 0.15];

/**
 * Hides nodes until their pictures are loaded, but for five seconds at most. `description` describes the pictures in
 * the log.
 */
export const revealWithTimeout = (
  description: string,
  pictures: Promise<unknown>,
  nodes: readonly Node[],
): Promise<void> => revealAfterLoading(waitAtMost(MAX_WAIT_SECONDS, description, pictures), nodes);

/** Hides nodes and ignores touches on them until their pictures are loaded, however long it takes. */
export async function revealAfterLoading(pictures: Promise<unknown>, nodes: readonly Node[]): Promise<void> {
  for (const node of nodes) {
    opacityOf(node).opacity = 0;
    node.inputPaused = true;
  }
  await pictures;
  for (const node of nodes) {
    if (!node.isValid) continue;
    node.inputPaused = false;
    tween(opacityOf(node)).to(FADE_SECONDS, { opacity: 255 }).start();
  }
}
