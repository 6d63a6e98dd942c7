import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import { component } from '#engine/metadata';
import { tween } from '#engine/Tween';

/** Turns clockwise for as long as the game waits. */
@component('Loading', { single: true })
export class Loading extends Component {
  override onLoad(): void {
    this.animate();
  }

  animate(): void {
    this.stop();
    tween(this.node).by(4, { angle: -180 }).repeatForever().start();
  }

  stop(): void {
    engine.tweens.stopAllByTarget(this.node);
    this.node.angle = 0;
  }
}
