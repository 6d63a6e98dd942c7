import { ExpiringMap } from '../ExpiringMap';
import type { Entrant } from './Rankings';

/** Seconds for which a list is cached. */
const SHARED_SECONDS = 5;

/** Compares two entries, so that `sort` puts the highest value first. */
export const byPlace = (a: Entrant, b: Entrant): number => b.value - a.value || (a.userId < b.userId ? -1 : 1);

/** Caches lists for all players. In each returned list, the entry of the requesting player is up to date. */
export class SharedLists {
  private readonly lists: ExpiringMap<readonly Entrant[]>;

  constructor(now: () => number) {
    this.lists = new ExpiringMap(SHARED_SECONDS, now);
  }

  /**
   * Returns the list with this name from the cache, or creates it with `make`. `own` is the player's current entry,
   * undefined if they are not in the list.
   */
  get(name: string, make: () => readonly Entrant[], uid: string, own: Entrant | undefined): readonly Entrant[] {
    const known = this.lists.get(name);
    const list = known ?? make();
    if (!known) this.lists.set(name, list);
    const value = own?.value ?? 0;
    if ((list.find(({ userId }) => userId === uid)?.value ?? 0) === value) return list;
    const others = list.filter(({ userId }) => userId !== uid);
    return own && value > 0 ? [...others, own].sort(byPlace) : others;
  }
}
