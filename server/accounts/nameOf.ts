import { FIRST_HALVES, SECOND_HALVES } from '#content/playerNames';
import { randomFrom } from '#content/rivals';
import { randomElement } from '#framework/utils/lists';

/** Computes the player's name from the uid. The same uid always has the same name. */
export function nameOf(uid: string): string {
  const random = randomFrom(`name:${uid}`);
  return `${randomElement(FIRST_HALVES, random)}${randomElement(SECOND_HALVES, random)}`;
}
