import { FIRST_HALVES, SECOND_HALVES } from '#content/playerNames';
import { randomFrom } from '#content/rivals';
import { randomElement } from '#framework/lists';

/** What everybody calls a player. It hangs on his id alone, so that it is the same everywhere and from the first day. */
export function nameOf(uid: string): string {
  const random = randomFrom(`name:${uid}`);
  return `${randomElement(FIRST_HALVES, random)}${randomElement(SECOND_HALVES, random)}`;
}
