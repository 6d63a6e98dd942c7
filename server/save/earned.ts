import type { Account } from '../accounts/Account';

/** A score as far as it counts. */
export interface Earned {
  readonly score: number;
  /** Up to this moment all time is used up by what was earned. Seconds. */
  readonly until?: number | undefined;
}

interface Pace {
  readonly now: number;
  /** Nothing was earned before. */
  readonly begin?: number;
  /** Points a second that nobody makes for long. */
  readonly most: number;
  /** Seconds before the last save whose points may come with this one: a line holds saves back, and some things pay at once. */
  readonly grace: number;
}

/**
 * What of a told score can have been earned since the save before. The rest is not lost: the game tells the whole score with
 * every save, and as time passes it counts.
 */
export function earned(told: number, known: Earned, { save }: Account, { now, begin = 0, most, grace }: Pace): Earned {
  if (told <= known.score) return { ...known, score: told };
  const from = Math.max(known.until ?? begin, (save.since ?? 0) - grace);
  const more = Math.min(told - known.score, Math.floor(most * Math.max(0, now - from)));
  return more ? { score: known.score + more, until: from + more / most } : known;
}
