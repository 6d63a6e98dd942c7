import { SkeletonOnce } from './SkeletonOnce';

/** The animation of a box that opens on the chef's board. */
export class IceStatusAnimation extends SkeletonOnce {
  playAnimation(): Promise<void> {
    return this.playOnce('ice', 'animation');
  }
}
