/*
 * Animates a light and a group of stars for half a second as soon as the component starts, then
 * destroys the node that holds them. Each part runs its own tweens, and all of them end by the
 * time of the scheduled destruction.
 */
import { Component } from '#engine/Component';
import { Opacity } from '#engine/components/Opacity';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

const { random, cos, sin, PI } = Math;

/** Shows a short burst of light and stars, then destroys its node. */
@component('Aperture')
export class Aperture extends Component {
  @stored light: Node | undefined = undefined;
  @stored starts: readonly Node[] = [];

  override start(): void {
    if (this.light) this.burst(this.light);
    for (const star of this.starts) this.scatter(star);
    this.scheduleOnce(0.5, () => this.node.destroy());
  }

  private burst(light: Node): void {
    tween(light).to(0.5, { scaleX: 7, scaleY: 7 }, { easing: 'quadOut' }).start();
    const opacity = light.getComponent(Opacity);
    // The fade waits 0.3 seconds and takes 0.2, so it ends together with the growth.
    if (opacity) tween(opacity).delay(0.3).to(0.2, { opacity: 0 }, { easing: 'quadOut' }).start();
  }

  private scatter(star: Node): void {
    const scale = 0.5 + 0.5 * random();
    const angle = 2 * PI * random();
    // With `random()` at 0.5 throughout, the scale is 0.75, the angle half a turn and the distance
    // 225, so the star flies to about (-225, 0).
    const distance = 150 + 150 * random();
    const opacity = star.getComponent(Opacity);
    if (opacity) tween(opacity).to(0.5, { opacity: 50 }, { easing: 'quadOut' }).start();
    tween(star)
      .to(
        0.5,
        { scaleX: scale, scaleY: scale, x: cos(angle) * distance, y: sin(angle) * distance },
        { easing: 'quadOut' },
      )
      .start();
  }
}
