/*
 * Animates a light made of two nodes: `scale` pops up and shrinks again, and `shine` turns
 * endlessly. Both animations begin with `stop()`, so that tweens of an earlier one don't keep
 * changing the same nodes.
 */
import { tween, tweens } from '#engine/Tween';
import { ChildView } from '#framework/views/ChildView';

/** The rotating light that shows where a dragged item would merge or be stored. */
export class MergePromptAnimation extends ChildView {
  override onInit(): void {
    this.reset();
  }

  reset(): void {
    const { scale, shine } = this.parts;
    if (scale) scale.scale = 0;
    if (shine) shine.angle = 0;
  }

  playPromptAnimation(): void {
    const { scale, shine } = this.parts;
    this.stop();
    this.reset();
    if (scale) tween(scale).to(0.1, { scale: 2 }).to(0.1, { scale: 1.5 }).start();
    if (shine) tween(shine).to(0.1, { scale: 1.5 }).by(2, { angle: 360 }).repeatForever().start();
  }

  /**
   * Calls `done` at once if there is no `scale` node, so that the caller can still finish hiding
   * the light.
   */
  playHideAnimation(done: () => void): void {
    const { scale } = this.parts;
    this.stop();
    if (scale) tween(scale).to(0.1, { scale: 0 }).call(done).start();
    else done();
  }

  stop(): void {
    for (const part of Object.values(this.parts)) if (part) tweens.stopAllByTarget(part);
  }

  private get parts() {
    return { scale: this.getNodeWithName('scale'), shine: this.getNodeWithName('shine') };
  }
}
