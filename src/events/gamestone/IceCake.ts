/*
 * Binds one cell of the map to its node, gives it a random ice picture and reports clicks to its
 * owner. A click does not hide the block here, because the code behind `onHit` decides what a hit
 * does.
 */
import type { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';

const PICTURE_COUNT = 3;
const JUMP_SECONDS = 0.3;

/** One cell of the map, with its block of ice. */
export class IceCake extends ChildView {
  constructor(
    parent: BaseView,
    node: Node,
    readonly index: number,
    private readonly place: Point,
    atlas: SpriteAtlas | undefined,
    onHit: (cake: IceCake) => void,
  ) {
    super(parent);
    this.bindNode(node);
    node.position = place;
    const sprite = this.getComponentWithName('icon', Sprite);
    const frame = atlas?.getSpriteFrame(`ice_${Math.floor(Math.random() * PICTURE_COUNT)}`);
    // If the atlas has no such picture, the sprite keeps the frame it already has.
    if (sprite && frame) sprite.spriteFrame = frame;
    this.addClickEventListenerByName('icon', () => onHit(this));
  }

  jump(delay: number): void {
    const { x, y } = this.place;
    const scale = 1.05 + Math.random() * 0.1;
    // The steps use absolute values based on `place`, so the last one puts the block back on its
    // cell at scale 1.
    tween(this.boundNode)
      .delay(delay)
      .to(JUMP_SECONDS, { y: y + 3, scale })
      .to(JUMP_SECONDS, { y: y - 2, scale: 0.95 })
      .to(JUMP_SECONDS, { x, y, scale: 1 })
      .start();
  }
}
