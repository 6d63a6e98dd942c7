import { SkeletonOnce } from './SkeletonOnce';

/** The animation of a box that opens on a cup's board. */
export class SandStatusAnimation extends SkeletonOnce {
  playSandAnimation(): Promise<void> {
    return this.playOnce('Sand', 'an');
  }
}
