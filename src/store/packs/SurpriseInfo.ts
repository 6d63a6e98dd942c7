import { RandomitemModel } from '#config/generated/models';
import { Prefab } from '#engine/assets/assets';
import { RichText } from '#engine/components/RichText';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { type Touch, TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';

/** Distance from the centre of the surprise to the bubble's lower edge. */
const BUBBLE_DISTANCE = 60;

/**
 * A bubble that shows the possible amounts of a surprise, which is a reward with a random amount. The next touch closes
 * the bubble.
 */
export class SurpriseInfo extends ChildView<'remote/-views/giftpack/parts/pop_info_window'> {
  /** Creates a bubble for the random reward with the id `surprise`. It opens above the node `target`. */
  static create(cell: BaseView, surprise: string, target: Node): SurpriseInfo | undefined {
    const template = cell.getAssetWithName('pop_info_window', Prefab);
    const row = RandomitemModel.getModelById(surprise);
    if (!template || !row) return undefined;
    const node = instantiate(template);
    node.active = false;
    cell.boundNode.addChild(node);
    const info = new SurpriseInfo(cell, target);
    info.bindNode(node);
    const [least = 0, most = least] = row.randrange;
    const words = info.getComponentWithName('info_label', RichText);
    if (words) words.text = i18nManager.getLabel('pack_surprise', [least, most]);
    return info;
  }

  private constructor(
    cell: BaseView,
    private readonly target: Node,
  ) {
    super(cell);
  }

  override onDestroy(): void {
    engine.touches.screen.offAll(this);
  }

  popUp(): void {
    const node = this.boundNode;
    if (node.active) return;
    node.worldPosition = this.target.toWorld({ x: 0, y: BUBBLE_DISTANCE + node.height / 2 });
    node.active = true;
    node.scale = 0;
    tween(node).to(0.3, { scale: 1 }, { easing: 'backOut' }).start();
    engine.touches.screen.on(TouchEvent.Start, this.onTouch, this);
  }

  toggle(): void {
    if (this.isActive()) this.close();
    else this.popUp();
  }

  /** Closes the bubble. Ignores touches on the surprise itself, because a click on it calls `toggle()`. */
  private onTouch(touch: Touch): void {
    if (!this.target.containsWorldPoint(touch.location)) this.close();
  }

  private close(): void {
    engine.touches.screen.offAll(this);
    this.hide();
  }
}
