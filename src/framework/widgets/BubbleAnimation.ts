import { component, stored } from '#engine/metadata';
import { tween } from '#engine/Tween';
import { LoopAnimation } from './LoopAnimation';

/** Seconds of each step, and the factors for the width and the height of the node. */
const WOBBLE: readonly (readonly [time: number, x: number, y: number])[] = [
  [0.025, 0.96, 1.04],
  [0.1, 1.12, 0.96],
  [0.1, 0.95, 1.02],
  [0.1, 1.08, 0.98],
  [0.1, 1, 1],
  [0.1, 1.04, 0.99],
  [0.1, 1, 1],
  [0.1, 1.02, 0.99],
  [0.1, 1, 1],
];

/** Moves its node up and down, and changes its shape like a soap bubble. */
@component('BubbleAnimation', { single: true })
export class BubbleAnimation extends LoopAnimation {
  @stored playScaleAnimation = true;
  @stored playMoveAnimation = true;
  @stored moveAnimationTime = 1.5;
  @stored moveDistance = 25;

  protected override animate(): void {
    const { node, moveAnimationTime: time } = this;
    const { y } = this.restPosition;
    if (this.playMoveAnimation) {
      tween(node)
        .to(time, { y: y + this.moveDistance })
        .to(time, { y })
        .repeatForever()
        .start();
    }
    if (!this.playScaleAnimation) return;
    const wobble = tween(node);
    for (const [seconds, x, up] of WOBBLE) {
      wobble.to(seconds, { scaleX: this.restScale.x * x, scaleY: this.restScale.y * up }, { easing: 'sineInOut' });
    }
    wobble.delay(1).repeatForever().start();
  }
}
