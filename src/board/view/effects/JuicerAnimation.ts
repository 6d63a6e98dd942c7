import { SkeletonOnce } from './SkeletonOnce';

/** The juicer at work on an item. */
export class JuicerAnimation extends SkeletonOnce {
  playJuicerAnimation(): Promise<void> {
    return this.playOnce('Juicer', 'animation');
  }
}
