/*
 * Plays one firefly with tweens on its bound node and on named child nodes. `flyTo()` and
 * `animHide()` both reset the look with `showLight()` and finish in `fade()`, which calls
 * `hideCall`. `showLight()` and `fade()` stop running tweens before they set new values, so that
 * an old loop cannot overwrite them.
 */
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { ChildView } from '#framework/views/ChildView';
import { TweenUtils } from '#framework/widgets/TweenUtils';

/** Board units per second. */
const SPEED = 750;
const RISE_HEIGHT = 50;

/** The animation of one firefly that leaves a producer on the board. */
export class FireflyAnimation extends ChildView {
  /** Called when the animation has ended. */
  hideCall: (() => void) | undefined;

  /** Lets the firefly rise, turn to its lantern, fly there and fade out. */
  async flyTo(target: Point): Promise<void> {
    this.showLight();
    const node = this.boundNode;
    await tween(node)
      .to(0.2, { y: node.y + RISE_HEIGHT }, { easing: 'sineOut' })
      .delay(0.5)
      .finished();
    if (!this.isValid()) return;
    this.setNodeActive('light_sprite', false);
    // Read after the rise, so that the turn and the curve start from the raised position.
    const { x, y } = node.position;
    const turn = this.getNodeWithName('turn');
    // Degrees from straight up, positive to the left: a target directly above gives 0, one
    // directly to the right gives -90.
    const angle = (Math.atan2(x - target.x, target.y - y) * 180) / Math.PI;
    if (turn) await tween(turn).to(0.3, { angle }).finished();
    if (!this.isValid()) return;
    const distance = Math.hypot(target.x - x, target.y - y);
    // Control point above the middle of the path, by 70 % of the distance but at most 200. From
    // (0, 0) to (300, 400) the distance is 500, so the lift is 200 instead of 350, the point is
    // (150, 400) and the flight takes 500 / 750 = 0.67 seconds.
    const top = { x: (x + target.x) / 2, y: (y + target.y) / 2 + Math.min(0.7 * distance, 200) };
    await TweenUtils.bezierTo(node, distance / SPEED, { x, y }, top, target)
      .start()
      .finished();
    if (this.isValid()) void this.fade();
  }

  /** Fades the firefly out at its producer. Used instead of `flyTo()` if no lantern has space. */
  async animHide(): Promise<void> {
    this.showLight();
    await this.fade();
  }

  override onDestroy(): void {
    this.stopTweens();
  }

  private showLight(): void {
    this.stopTweens();
    const opacity = this.getComponentWithName('opacity', Opacity);
    if (opacity) opacity.opacity = 255;
    const turn = this.getNodeWithName('turn');
    if (turn) turn.angle = 0;
    this.setNodeActive('light_spine', false);
    this.setNodeActive('light_sprite', true);
    const [move, rotate] = [this.getNodeWithName('move'), this.getNodeWithName('rotate')];
    // This loop and the next have no end of their own. They run until `stopTweens()` is called by
    // `fade()` or `onDestroy()`.
    if (move) tween(move).set({ y: 0 }).to(0.25, { y: 5 }).to(0.25, { y: 0 }).repeatForever().start();
    if (rotate) tween(rotate).set({ angle: 0 }).to(0.1, { angle: 9 }).to(0.1, { angle: -9 }).repeatForever().start();
  }

  private stopTweens(): void {
    for (const name of ['turn', 'move', 'rotate']) {
      const node = this.getNodeWithName(name);
      if (node) engine.tweens.stopAllByTarget(node);
    }
    const opacity = this.getComponentWithName('opacity', Opacity);
    if (opacity) engine.tweens.stopAllByTarget(opacity);
    if (this.node) engine.tweens.stopAllByTarget(this.node);
  }

  private async fade(): Promise<void> {
    this.stopTweens();
    playSound(AudioPath.FIREFLY_LOSE);
    this.setNodeActive('light_spine', true);
    const flash = this.getComponentWithName('light_spine', Skeleton)?.play('an');
    const opacity = this.getComponentWithName('opacity', Opacity);
    const gone = opacity && tween(opacity).set({ opacity: 255 }).to(0.3, { opacity: 0 }).finished();
    // Waits for the fade, and for the flash no longer than `delayPromise(0.5)`. A missing
    // component leaves undefined here, which counts as finished, so `hideCall` still runs.
    await Promise.all([gone, Promise.race([flash, delayPromise(0.5)])]);
    this.hideCall?.();
  }
}
