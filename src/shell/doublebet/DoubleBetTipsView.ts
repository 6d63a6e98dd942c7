import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';

/** Shows for a moment whether double energy was switched on or off. */
@registerClass('DoubleBetTipsView')
export class DoubleBetTipsView extends BaseView<'remote/-views/doublebet/double_bet_tips_view'> {
  override viewPrefabDirectory(): string {
    return 'remote/-views/doublebet';
  }

  /** Animates the picture for "on" or "off". If an animation is still running, it starts again. */
  override onOpen(isOn: boolean): void {
    const picture = this.getComponentWithName('tips', Sprite);
    if (!picture) return;
    picture.spriteFrame = this.getSpriteFrameWithName(isOn ? 'double_bet_on' : 'double_bet_off');
    const { node } = picture;
    engine.tweens.stopAllByTarget(node);
    node.position = { x: 0, y: 0 };
    node.scale = 0.4;
    tween(node)
      .to(0.05, { scale: 1.1 })
      .to(0.05, { scale: 0.95 })
      .to(0.05, { scale: 1 })
      .delay(1)
      .to(0.5, { x: 0, y: 100 }, { easing: 'sineOut' })
      .call(() => this.viewController?.hideView())
      .start();
  }
}
