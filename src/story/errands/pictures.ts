import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { Node } from '#engine/Node';

/** Returns `count` sprites of the container. Creates missing ones, and hides those that are not needed. */
export function picturesIn(container: Node | undefined, count: number, side: number): readonly Sprite[] {
  if (!container) return [];
  while (container.children.length < count) {
    const node = new Node('picture');
    node.size = { width: side, height: side };
    node.addComponent(Sprite).sizeMode = SpriteSize.Custom;
    container.addChild(node);
  }
  return container.children.flatMap((node, index) => {
    node.active = index < count;
    const sprite = node.getComponent(Sprite);
    return sprite && node.active ? [sprite] : [];
  });
}
