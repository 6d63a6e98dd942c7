import { SkeletonOnce } from './SkeletonOnce';

/** The animation of a slab of ice that breaks when a hidden item on the chef's board becomes visible. */
export class IceStatusAnimation extends SkeletonOnce {
  playAnimation(): Promise<void> {
    return this.playOnce('ice', 'animation');
  }
}
