import { component, stored } from '#engine/metadata';
import { tween } from '#engine/Tween';
import { LoopAnimation } from './LoopAnimation';

/** Makes its node larger and smaller again and again. */
@component('ScaleAnimation', { single: true })
export class ScaleAnimation extends LoopAnimation {
  @stored factor = 1.2;
  /** Seconds until the node has its largest size. */
  @stored duration = 1;

  protected override animate(): void {
    const { x, y } = this.restScale;
    tween(this.node)
      .to(this.duration, { scaleX: x * this.factor, scaleY: y * this.factor })
      .to(this.duration, { scaleX: x, scaleY: y })
      .repeatForever()
      .start();
  }

  protected override restoreRest(): void {
    this.node.scaleX = this.restScale.x;
    this.node.scaleY = this.restScale.y;
  }
}
