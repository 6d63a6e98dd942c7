import { Sprite } from './components/Sprite';
import type { Node } from './Node';

/**
 * Loads the picture files of the sprites on `root` and its active descendants. Some files are not loaded at the start
 * of the game.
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
