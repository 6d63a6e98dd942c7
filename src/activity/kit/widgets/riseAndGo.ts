import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

/** Bounces a node, then moves it up and calls `onEnd`. A new call restarts the animation. */
export function riseAndGo(node: Node, onEnd: () => void): void {
  engine.tweens.stopAllByTarget(node);
  Object.assign(node, { x: 0, y: 100, scale: 0.4 });
  tween(node)
    .to(0.05, { scale: 1.1 })
    .to(0.05, { scale: 0.95 })
    .to(0.05, { scale: 1 })
    .delay(1)
    .to(0.5, { y: 200 }, { easing: 'sineOut' })
    .call(onEnd)
    .start();
}
