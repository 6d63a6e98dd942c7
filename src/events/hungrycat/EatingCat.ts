import type { Skeleton } from '#engine/components/Skeleton';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';

/** Eating animations by the number of portions that are left afterwards. */
const EATING_ANIMATIONS = ['Eating1-0', 'Eating2-1', 'Eating3-2'] as const;
/** A sound is played once in this many repetitions of the hungry animation. */
const HUNGRY_ANIMATIONS_PER_SOUND = 10;

/**
 * Plays the animations of the cat in the order bar: it eats the fish in its bowl, plays with a ball after one of its
 * own orders, and is hungry otherwise.
 */
export class EatingCat {
  private portions = 0;
  private hungryAnimations = 0;
  private isWaiting = false;

  constructor(private readonly figure: Skeleton) {
    figure.onComplete = () => this.playNext();
    figure.onEvent = (event) => {
      if (event === 'Eating') playSound(AudioPath.CAT_EAT);
    };
    this.playNext();
  }

  /** Fills the bowl. A hungry cat starts to eat at once, otherwise it finishes its current animation first. */
  fillBowl(): void {
    this.portions = EATING_ANIMATIONS.length;
    if (this.isWaiting) this.playNext();
  }

  playBall(): void {
    this.isWaiting = false;
    this.show('PlayBall');
    playSound(AudioPath.CAT_PLAY);
  }

  private playNext(): void {
    this.isWaiting = this.portions === 0;
    if (this.isWaiting) this.playHungry();
    else this.show(EATING_ANIMATIONS[--this.portions] ?? '');
  }

  /** Plays an animation. Does nothing if it does not exist, because `onComplete` would then be called in each frame. */
  private show(animation: string): void {
    if (this.figure.has(animation)) this.figure.setAnimation(animation);
  }

  private playHungry(): void {
    this.show('Hungry');
    if (++this.hungryAnimations < HUNGRY_ANIMATIONS_PER_SOUND) return;
    this.hungryAnimations = 0;
    playSound(AudioPath.CAT_HUNGER);
  }
}
