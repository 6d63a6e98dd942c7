/*
 * Lights up an order cell once its order can be handed in, and adds a burst of sparks with a
 * sound. The `active` flags of the two nodes hold the state: a glow that already matches the order
 * is left alone, and a burst that is still running is not started again. Every change goes through
 * `stopAnimation` first, so a new run starts with both nodes off.
 */
import { Opacity } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { ChildView } from '#framework/views/ChildView';

const GLOW_OPACITY = 200;
const BURST_SECONDS = 0.6;

/** Shows a light behind the cell of a ready order. Can also play sparks and a sound. */
export class TaskAnimation extends ChildView {
  /**
   * Rest position and scale of each spark, read once in `onInit`. The burst moves the nodes and
   * shrinks them to 0, so later runs could not take these values from the nodes.
   */
  private sparks: readonly { readonly node: Node; readonly x: number; readonly y: number; readonly scale: number }[] =
    [];

  override onInit(): void {
    this.sparks = (this.burst?.children ?? []).map((node) => ({ node, x: node.x, y: node.y, scale: node.scale }));
  }

  updateVisible(ready: boolean): void {
    const { glow } = this;
    if (!glow || glow.active === ready) return;
    this.stopAnimation();
    if (!ready) return;
    glow.active = true;
    const opacity = glow.getComponent(Opacity);
    if (opacity) {
      opacity.opacity = 0;
      tween(opacity).to(0.4, { opacity: GLOW_OPACITY }, { easing: 'quadOut' }).start();
    }
    // In a hidden cell the glow is still switched on, but without sparks and sound.
    if (glow.activeInHierarchy) this.playTaskCompleteAnim();
  }

  playTaskCompleteAnim(): void {
    const { burst } = this;
    if (!burst || burst.active) return;
    burst.active = true;
    playSound(AudioPath.SFX_CANDO);
    for (const { node, x, y, scale } of this.sparks) {
      // A spark resting at x = 40 starts at 20 and flies to 46. Meanwhile it grows for 0.18 s and
      // shrinks for 0.42 s.
      Object.assign(node, { x: x * 0.5, y: y * 0.5, scale: 0 });
      tween(node)
        .parallel(
          tween(node).to(BURST_SECONDS, { x: x * 1.15, y: y * 1.15 }, { easing: 'cubicOut' }),
          tween(node)
            .to(BURST_SECONDS * 0.3, { scale })
            .to(BURST_SECONDS * 0.7, { scale: 0 }, { easing: 'quadIn' }),
        )
        .start();
    }
    tween(burst)
      .delay(BURST_SECONDS)
      .call(() => {
        burst.active = false;
      })
      .start();
  }

  stopAnimation(): void {
    const { glow, burst } = this;
    // Includes the burst node itself, whose delayed callback could otherwise switch off a later
    // burst too early.
    for (const node of [burst, ...this.sparks.map((spark) => spark.node)])
      if (node) engine.tweens.stopAllByTarget(node);
    if (burst) burst.active = false;
    if (!glow) return;
    const opacity = glow.getComponent(Opacity);
    // The fade runs on the `Opacity` component, so stopping the tweens of the node would not end
    // it.
    if (opacity) engine.tweens.stopAllByTarget(opacity);
    glow.active = false;
  }

  private get glow(): Node | undefined {
    return this.node?.child('prompt');
  }

  private get burst(): Node | undefined {
    return this.node?.child('anim');
  }
}
