/*
 * Plays one hit of the pickaxe and then removes itself. `setAmination` starts the skeleton
 * animations at once, while a tween on the same node times the vibration, the sound and the
 * destruction.
 */
import { Skeleton } from '#engine/components/Skeleton';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { ChildView } from '#framework/views/ChildView';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';

const ANIMATION_SECONDS = 1.5;

/**
 * The animation of a pickaxe that breaks a block. `final` is true if the hit uncovers a whole gem. Then the animation
 * is slower.
 */
@registerClass('GaoZiAnimation')
export class GaoZiAnimation extends ChildView {
  setAmination(final: boolean, showPickaxe = true): void {
    // `hit` is the delay in seconds until the blow lands. The second delay is the rest of the 1.5
    // seconds, so both variants live equally long: 1.1 + 0.4 or 0.2 + 1.3.
    const [speed, hit, sound] = final ? ['man', 1.1, AudioPath.FINAL_HIT] : ['kuai', 0.2, AudioPath.NORMAL_HIT];
    this.setNodeActive('CZ', showPickaxe);
    if (showPickaxe) this.getComponentWithName('CZ', Skeleton)?.setAnimation(speed);
    this.getComponentWithName('ss', Skeleton)?.setAnimation(`ss${speed}`);
    tween(this.boundNode)
      .delay(hit)
      .call(() => {
        PlatformManager.instance.platform?.vibrate(VibrateType.Light);
        playSound(sound);
      })
      .delay(ANIMATION_SECONDS - hit)
      .call(() => this.destroy())
      .start();
  }
}
