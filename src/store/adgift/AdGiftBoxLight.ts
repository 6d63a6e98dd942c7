import type { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';

const BLINK_SECONDS = 1.2;
/** Numbers of the lamps that are dark at the start. Lamp 1 is the first node in "lights". */
const LIGHT_GROUP: readonly number[] = [1, 3, 4, 6, 7, 9, 10, 12];

/** A blinking lamp in the window. One group of lamps is bright while the other is dark. */
export class AdGiftBoxLight extends ChildView {
  private count = 0;

  constructor(
    parentView: BaseView,
    node: Node,
    private readonly index: number,
  ) {
    super(parentView);
    this.bindNode(node);
    this.loopCall(0, BLINK_SECONDS, () => this.blink());
  }

  private blink(): void {
    this.count++;
    const isBright = (this.count % 2 === 0) === LIGHT_GROUP.includes(this.index + 1);
    const frame: SpriteFrame | undefined = this.parentView?.getSpriteFrameWithName(
      isBright ? 'bg_lamp01' : 'bg_lamp02',
    );
    const sprite = this.boundNode.getComponent(Sprite);
    if (sprite && frame) sprite.spriteFrame = frame;
  }
}
