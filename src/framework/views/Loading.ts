import { Component } from '#engine/Component';
import { opacityOf } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import { component } from '#engine/metadata';
import { tween } from '#engine/Tween';

/** Seconds until a loading indicator becomes visible. Without this delay, it would flicker during short waits. */
export const LOADING_DELAY_SECONDS = 0.3;

/** The loading indicator. It rotates clockwise. */
@component('Loading', { single: true })
export class Loading extends Component {
  override onLoad(): void {
    this.animate();
  }

  override onEnable(): void {
    const opacity = opacityOf(this.node);
    engine.tweens.stopAllByTarget(opacity);
    opacity.opacity = 0;
    tween(opacity).delay(LOADING_DELAY_SECONDS).to(0.15, { opacity: 255 }).start();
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
