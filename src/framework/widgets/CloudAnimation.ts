/*
 * Keeps clouds drifting with a chain of tweens: `drift` moves a cloud to its target edge, puts it
 * beyond the opposite edge and calls itself for the next leg.
 */
import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

/** Moves clouds across the screen again and again. Every second cloud moves to the left. */
@component('CloudAnimation')
export class CloudAnimation extends Component {
  @stored clouds: readonly Node[] = [];

  override start(): void {
    this.node.width = engine.screen.visibleSize.width;
    for (const [index, cloud] of this.clouds.entries()) this.drift(cloud, index % 2 === 0);
  }

  private drift(cloud: Node, rightward: boolean): void {
    const { width } = this.node;
    // Fast enough for a full crossing in 30 to 35 seconds. With width 1000, a cloud of 200 and 30
    // seconds, the speed is 40, so a first leg from x 600 to 1000 takes 10 seconds.
    const speed = (width + cloud.width) / (30 + Math.round(5 * Math.random()));
    const target = rightward ? width : 0;
    engine.tweens.stopAllByTarget(cloud);
    tween(cloud)
      .to(Math.abs(cloud.x - target) / speed, { x: target })
      .call(() => {
        cloud.x = rightward ? -cloud.width : width + cloud.width;
        this.drift(cloud, rightward);
      })
      .start();
  }
}
