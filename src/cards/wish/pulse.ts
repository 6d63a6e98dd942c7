/*
 * Makes a node grow and shrink without end, and puts it back to normal size when that stops.
 */
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

interface Pulse {
  readonly scale: number;
  /** Seconds for growing, and the same time again for shrinking. */
  readonly time: number;
  readonly delay?: number;
}

export function startPulse(node: Node | undefined, { scale, time, delay = 0 }: Pulse): void {
  if (!node) return;
  // Without this, a repeated call would leave two endless tweens changing the same scale.
  stopPulse(node);
  tween(node).delay(delay).to(time, { scale }).to(time, { scale: 1 }).repeatForever().start();
}

export function stopPulse(node: Node | undefined): void {
  if (!node) return;
  engine.tweens.stopAllByTarget(node);
  node.scale = 1;
}
