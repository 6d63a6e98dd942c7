import { Sprite } from './components/Sprite';
import type { Node } from './Node';

/** Ends when everything that shows with a node has its picture: files that the start did without come now. */
export async function fetchPictures(root: Node): Promise<void> {
  const downloads: (Promise<void> | undefined)[] = [];
  root.walk((node) => {
    if (node !== root && !node.active) return false;
    downloads.push(node.getComponent(Sprite)?.spriteFrame?.page.fetch?.());
    return true;
  });
  await Promise.all(downloads);
}
