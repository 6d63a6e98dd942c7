import type { Skeleton } from '#engine/components/Skeleton';

/** A friend is glad for a moment, and then stands as before. */
export function cheerOnce(friend: Skeleton | undefined, gesture: 'NormalIdle2' | 'NormalIdle3' = 'NormalIdle3'): void {
  friend?.setAnimation(gesture);
  friend?.addAnimation('NormalIdle1', true);
}
