/*
 * Moves the rainbow node to the position given on opening, plays a sound and the animation, and
 * hides the view when the animation's promise resolves.
 */
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';

/** Plays the animation of a rainbow at the event's cell in the order bar. */
@registerClass('RainbowAnimView')
export class RainbowAnimView extends BaseView<'remote/-activity/-sky/-rainbow/anim/rainbow_anim_view'> {
  override onOpen(at?: Point): void {
    const rainbow = this.getNodeWithName('rainbow');
    // Without a position, the node stays where it already is.
    if (rainbow && at) rainbow.worldPosition = at;
    playSound(AudioPath.BUTTERFLY_SHOW);
    // If the skeleton is missing, the whole chain is skipped, including the call that hides the
    // view.
    void this.getComponentWithName('rainbow_spine', Skeleton)
      ?.play('rainbow')
      .then(() => this.viewController?.hideView());
  }
}
