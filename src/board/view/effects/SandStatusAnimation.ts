import { PlayerManager } from '#data/PlayerManager';
import { Skeleton } from '#engine/components/Skeleton';
import { SkeletonOnce } from './SkeletonOnce';

/** The animation of a slab of sand that breaks when a hidden item on a cup's board becomes visible. */
export class SandStatusAnimation extends SkeletonOnce {
  playSandAnimation(): Promise<void> {
    const box = this.getComponentWithName('Sand', Skeleton);
    // Each cup has its own box.
    if (box) box.skin = PlayerManager.instance?.userData.cupData?.curCupId ?? 'default';
    return this.playOnce('Sand', 'an');
  }
}
