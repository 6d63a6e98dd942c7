import { FIRST_HALVES, SECOND_HALVES } from '#content/playerNames';
import { randomFrom } from '../../content/rivals.mjs';

/** What everybody calls a player. It hangs on his id alone, so that it is the same everywhere and from the first day. */
export function nameOf(uid: string): string {
  const random = randomFrom(`name:${uid}`);
  const pick = (halves: readonly string[]) => halves[Math.floor(random() * halves.length)] ?? '';
  return pick(FIRST_HALVES) + pick(SECOND_HALVES);
}
