/*
 * Plays an endless jump: the node is squashed, rises while it stretches, falls, is squashed again
 * and settles. The base class decides when `animate` runs and supplies the recorded rest position
 * and scale, from which all targets are computed.
 */
import { SafeArea } from '#engine/components/SafeArea';
import { Widget } from '#engine/components/Widget';
import { component, stored } from '#engine/metadata';
import { tween } from '#engine/Tween';
import { LoopAnimation } from './LoopAnimation';

/**
 * `Medium` rises 5 units and `Little` 15, but at scale 1 `Medium` changes the shape by 0.3 instead
 * of 0.05.
 */
export enum JumpAmplitude {
  Little = 0,
  Medium = 1,
}

@component('JumpAnimation', { single: true })
export class JumpAnimation extends LoopAnimation {
  @stored amplitude = JumpAmplitude.Little;
  /** Seconds between two jumps. Only used for `JumpAmplitude.Little`. */
  @stored interval = 1.5;

  override onLoad(): void {
    // The layout must be settled before `super.onLoad` records the rest position, or the jumps
    // would land where the node was before its alignment.
    this.getComponent(SafeArea)?.updateArea();
    this.getComponent(Widget)?.updateAlignment();
    super.onLoad();
  }

  protected override animate(): void {
    const { node } = this;
    const { x: sx, y: sy } = this.restScale;
    const { y } = this.restPosition;
    const little = this.amplitude === JumpAmplitude.Little;
    const wide = little ? { scaleX: sx * 1.05, scaleY: sy * 0.95 } : { scaleX: sx + 0.3, scaleY: sy - 0.3 };
    const tall = little ? { scaleX: sx * 0.95, scaleY: sy * 1.05 } : { scaleX: sx - 0.3, scaleY: sy + 0.3 };
    const [crouch, rise, stretch, fall, settle] = little ? [0.2, 0.2, 0.12, 0.15, 0.1] : [0.4, 0.3, 0.15, 0.2, 0.15];
    // In the fall, the second squash waits `fall` seconds, so that it begins when the node is back
    // at `y`.
    tween(node)
      .to(crouch, wide)
      .parallel(
        tween(node).to(rise, { y: y + (little ? 15 : 5) }, { easing: 'circOut' }),
        tween(node).to(stretch, tall),
      )
      .parallel(
        tween(node).to(fall, { y }, { easing: 'circIn' }),
        tween(node).delay(fall).to(fall, wide, { easing: 'backOut' }),
      )
      .to(settle, { scaleX: sx, scaleY: sy }, { easing: 'backOut' })
      .delay(little ? this.interval : 0.8)
      .repeatForever()
      .start();
  }
}
