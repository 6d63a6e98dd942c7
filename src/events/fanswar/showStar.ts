import { Skeleton } from '#engine/components/Skeleton';
import type { Node } from '#engine/Node';

export const CHARACTER_COUNT = 4;

/** One of the four stars of a template; `look` counts from 0. */
export function showCharacter(stars: Node | undefined, look: number): void {
  stars?.children.forEach((star, i) => {
    star.active = i === look;
  });
}

/** The one that shows plays it, and sings on. */
export function playCharacter(stars: Node | undefined, animation: 'win' | 'lose'): void {
  const figure = stars?.children.find(({ active }) => active)?.getComponent(Skeleton);
  figure?.setAnimation(animation);
  figure?.addAnimation('idle', true);
}
