import { ExpiringMap } from '../ExpiringMap';
import type { Entrant } from './Rankings';

/** Seconds for which a list is put together once for all who open it. */
const SHARED = 5;

/** The best first. */
export const byPlace = (a: Entrant, b: Entrant): number => b.value - a.value || (a.userId < b.userId ? -1 : 1);

/** Long lists that many players look at, each with himself as he stands in this very moment. */
export class SharedLists {
  private readonly lists: ExpiringMap<readonly Entrant[]>;

  constructor(now: () => number) {
    this.lists = new ExpiringMap(SHARED, now);
  }

  /** `own` is missing for somebody who is not in the list. */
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
