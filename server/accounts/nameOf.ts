import { FIRST_HALVES, SECOND_HALVES } from '#content/playerNames';
import { randomFrom } from '#content/rivals';
import { randomElement } from '#framework/lists';

/** Returns the player's name. It is computed from the uid, so it is the same everywhere and never changes. */
export function nameOf(uid: string): string {
  const random = randomFrom(`name:${uid}`);
  return `${randomElement(FIRST_HALVES, random)}${randomElement(SECOND_HALVES, random)}`;
}
