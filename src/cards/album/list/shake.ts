/*
 * Tilts a node back and forth with tweens, either in bursts between pauses or without end.
 */
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AnimFrameTime } from '../../CardDefine';
import { stopMoving } from './LayerView';

/** Pauses between the shakes, in seconds. */
const PAUSES = [5, 5, 8, 6, 7, 6, 5] as const;
/**
 * Pairs of seconds and target angle. The angles shrink from 12 to 0, so each burst fades out and
 * ends upright.
 */
const SWINGS = [
  [4 * AnimFrameTime, 12],
  [0.2, -10],
  [0.2, 8],
  [7 * AnimFrameTime, -6],
  [0.3, 5],
  [10 * AnimFrameTime, 0],
] as const;

/** Shakes the tag "new" now, and again after each pause. */
export function shakeRepeatedly(tag: Node | undefined): void {
  if (!tag) return;
  stopMoving(tag);
  const swing = () => {
    const shaking = tween(tag);
    for (const [seconds, angle] of SWINGS) shaking.to(seconds, { angle }, { easing: 'sineInOut' });
    return shaking;
  };
  const round = tween(tag);
  for (const pause of PAUSES) round.delay(pause).sequence(swing());
  // The first burst runs alone because a round starts with its pause. The next one follows 5
  // seconds after it, and the round then repeats.
  swing()
    .call(() => round.repeatForever().start())
    .start();
}

export function shakeForever(node: Node | undefined): void {
  if (!node) return;
  const stepSeconds = 2 * AnimFrameTime;
  const shaking = tween(node);
  for (const angle of [5, 0, -5, 0]) shaking.to(stepSeconds, { angle });
  shaking.repeatForever().start();
}
