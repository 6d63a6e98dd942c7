import { Opacity } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

const [START_Y, END_Y] = [20, 76];

/** Shows a gain, such as "+1", that rises and fades. A new call restarts the animation. */
export function floatUp(gain: Node | undefined): void {
  const opacity = gain?.getComponent(Opacity);
  if (!gain || !opacity) return;
  for (const moved of [gain, opacity]) engine.tweens.stopAllByTarget(moved);
  Object.assign(gain, { active: true, y: START_Y });
  opacity.opacity = 255;
  tween(gain)
    .to(0.7, { y: END_Y }, { easing: 'sineOut' })
    .call(() => {
      gain.active = false;
    })
    .start();
  tween(opacity).delay(0.25).to(0.45, { opacity: 0 }).start();
}
