import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

interface Breath {
  readonly scale: number;
  /** Seconds, growing and shrinking each. */
  readonly time: number;
  readonly rest?: number;
}

/** What waits to be tapped grows and shrinks for ever. */
export function breathe(node: Node | undefined, { scale, time, rest = 0 }: Breath): void {
  if (!node) return;
  holdBreath(node);
  tween(node).delay(rest).to(time, { scale }).to(time, { scale: 1 }).repeatForever().start();
}

export function holdBreath(node: Node | undefined): void {
  if (!node) return;
  engine.tweens.stopAllByTarget(node);
  node.scale = 1;
}
