import { SkeletonOnce } from './SkeletonOnce';

/** A hidden item next to a merge comes out of the sand. */
export class SandStatusAnimation extends SkeletonOnce {
  playSandAnimation(): Promise<void> {
    return this.playOnce('Sand', 'an');
  }
}
