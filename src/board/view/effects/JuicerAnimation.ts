import { SkeletonOnce } from './SkeletonOnce';

/** The animation of the juicer when it works on an item. */
export class JuicerAnimation extends SkeletonOnce {
  playJuicerAnimation(): Promise<void> {
    return this.playOnce('Juicer', 'animation');
  }
}
