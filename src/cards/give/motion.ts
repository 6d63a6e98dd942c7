import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { AnimFrameTime } from '../CardDefine';

export const frames = (count: number): number => count * AnimFrameTime;

/** Stops all tweens of the target and creates a new one. The caller must start it. */
export function replaceTween<T extends object>(target: T): Tween<T> {
  engine.tweens.stopAllByTarget(target);
  return tween(target);
}

const QUARTER_FLIP_SECONDS = frames(16 / 3);

/** Flips a card. Calls `onHalf` in the middle, when the card is not visible. */
export function flip(card: Node | undefined, onHalf: () => void = () => {}): void {
  if (!card) return;
  replaceTween(card)
    .set({ scaleX: 1 })
    .delay(QUARTER_FLIP_SECONDS)
    .to(QUARTER_FLIP_SECONDS, { scaleX: 0 })
    .call(onHalf)
    .to(QUARTER_FLIP_SECONDS, { scaleX: 1 }, { easing: 'backOut' })
    .start();
}

/** Enlarges a node slightly beyond `scale`, then shrinks it to `scale`. */
export function growTo(target: Node | undefined, scale: number, overshoot = 1.07): void {
  if (!target) return;
  replaceTween(target)
    .to(frames(10), { scale: scale * overshoot }, { easing: 'sineOut' })
    .to(0.2, { scale }, { easing: 'sineInOut' })
    .start();
}
