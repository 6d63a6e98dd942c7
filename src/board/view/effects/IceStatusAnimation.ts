import { SkeletonOnce } from './SkeletonOnce';

/** A hidden item next to a merge comes out of the ice. */
export class IceStatusAnimation extends SkeletonOnce {
  playAnimation(): Promise<void> {
    return this.playOnce('ice', 'animation');
  }
}
