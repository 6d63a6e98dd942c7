import { SkeletonOnce } from './SkeletonOnce';

/** The animation of a slab of sand that breaks when a hidden item on a cup's board becomes visible. */
export class SandStatusAnimation extends SkeletonOnce {
  playSandAnimation(): Promise<void> {
    return this.playOnce('Sand', 'an');
  }
}
