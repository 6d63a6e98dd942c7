import type { Skeleton } from '#engine/components/Skeleton';

/** Plays one gesture of a character, then its idle animation. */
export function cheerOnce(friend: Skeleton | undefined, gesture: 'NormalIdle2' | 'NormalIdle3' = 'NormalIdle3'): void {
  friend?.setAnimation(gesture);
  friend?.addAnimation('NormalIdle1', true);
}
