import type { Skeleton } from '#engine/components/Skeleton';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';

/** By what is left afterwards. */
const PORTIONS = ['Eating1-0', 'Eating2-1', 'Eating3-2'] as const;
/** So often it looks hungry before it says so. */
const PATIENCE = 10;

/** What the cat among the orders does: it eats what is in its bowl, plays when its order was handed in, and waits for more. */
export class EatingCat {
  private portions = 0;
  private waited = 0;
  private isWaiting = false;

  constructor(private readonly figure: Skeleton) {
    figure.onComplete = () => this.goOn();
    figure.onEvent = (event) => {
      if (event === 'Eating') playSound(AudioPath.CAT_EAT);
    };
    this.goOn();
  }

  /** The bowl is full. Whatever it is doing comes to its end first. */
  fill(): void {
    this.portions = PORTIONS.length;
    if (this.isWaiting) this.goOn();
  }

  play(): void {
    this.isWaiting = false;
    this.show('PlayBall');
    playSound(AudioPath.CAT_PLAY);
  }

  private goOn(): void {
    this.isWaiting = this.portions === 0;
    if (this.isWaiting) this.wait();
    else this.show(PORTIONS[--this.portions] ?? '');
  }

  /** A figure that did not load would end each animation at once, for ever. */
  private show(animation: string): void {
    if (this.figure.has(animation)) this.figure.setAnimation(animation);
  }

  private wait(): void {
    this.show('Hungry');
    if (++this.waited < PATIENCE) return;
    this.waited = 0;
    playSound(AudioPath.CAT_HUNGER);
  }
}
