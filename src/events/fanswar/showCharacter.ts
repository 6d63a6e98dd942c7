import { Skeleton } from '#engine/components/Skeleton';
import type { Node } from '#engine/Node';

export const CHARACTER_COUNT = 4;

/**
 * Shows the character with the index `characterIndex`, and hides the others. The characters are the children of
 * `stars`.
 */
export function showCharacter(stars: Node | undefined, characterIndex: number): void {
  stars?.children.forEach((star, i) => {
    star.active = i === characterIndex;
  });
}

/** Plays an animation of the visible character, then its idle animation. */
export function playCharacter(stars: Node | undefined, animation: 'win' | 'lose'): void {
  const figure = stars?.children.find(({ active }) => active)?.getComponent(Skeleton);
  figure?.setAnimation(animation);
  figure?.addAnimation('idle', true);
}
