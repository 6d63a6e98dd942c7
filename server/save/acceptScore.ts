import type { Account } from '../accounts/Account';

/** The part of a score that the server has accepted. */
export interface AcceptedScore {
  readonly score: number;
  /**
   * Unix time in seconds. The time before it has already counted for `score`, so only later time allows further points.
   */
  readonly until?: number | undefined;
}

interface ScoreLimits {
  readonly now: number;
  /** Unix time in seconds at which the player could start to collect points. 0 by default. */
  readonly begin?: number;
  readonly maxPerSecond: number;
  /** Number of additional seconds that count, because uploads can be late and some actions give many points at once. */
  readonly graceSeconds: number;
}

/**
 * Accepts only as many new points as the player can have collected in the elapsed time.
 * The other points are not lost: the save contains the whole score, so a later call can accept them.
 */
export function acceptScore(
  reported: number,
  known: AcceptedScore,
  { save }: Account,
  { now, begin = 0, maxPerSecond, graceSeconds }: ScoreLimits,
): AcceptedScore {
  if (reported <= known.score) return { ...known, score: reported };
  const from = Math.max(known.until ?? begin, (save.since ?? 0) - graceSeconds);
  const more = Math.min(reported - known.score, Math.floor(maxPerSecond * Math.max(0, now - from)));
  return more ? { score: known.score + more, until: from + more / maxPerSecond } : known;
}
