import { Sprite } from './components/Sprite';
import type { Node } from './Node';

/**
 * Loads the pictures of the active sprites on this node and its descendants. These are the files that the game did not
 * need at its start.
 */
export async function fetchPictures(root: Node): Promise<void> {
  const downloads: (Promise<void> | undefined)[] = [];
  root.walk((node) => {
    if (node !== root && !node.active) return false;
    downloads.push(node.getComponent(Sprite)?.spriteFrame?.page.fetch?.());
    return true;
  });
  await Promise.all(downloads);
}
