import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';

/** The light that turns behind a reward for a complete card group. */
@registerClass('CollectRewardLight')
export class CollectRewardLight extends ChildView {
  override onInit(): void {
    const light = this.getNodeWithName('light');
    if (light) tween(light).by(5, { angle: 360 }).repeatForever().start();
  }

  override onDestroy(): void {
    const light = this.getNodeWithName('light');
    if (light) engine.tweens.stopAllByTarget(light);
  }
}
