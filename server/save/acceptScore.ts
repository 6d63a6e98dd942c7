import type { Account } from '../accounts/Account';

/** A score, as far as the server accepts it. */
export interface AcceptedScore {
  readonly score: number;
  /**
   * Unix time in seconds from which the player can collect further points. The time before it was needed for the
   * accepted points.
   */
  readonly until?: number | undefined;
}

interface Pace {
  readonly now: number;
  /** Unix time in seconds at which the player could start to collect points. 0 by default. */
  readonly begin?: number;
  /** Highest possible number of points for each second. */
  readonly maxPerSecond: number;
  /** Seconds before the last upload that count, too. Uploads can be late, and some actions give many points at once. */
  readonly graceSeconds: number;
}

/**
 * Limits a reported score to the points that the player can have collected since the last upload.
 * The other points are not lost: the game reports its whole score with each upload, so they count later.
 */
export function acceptScore(
  reported: number,
  known: AcceptedScore,
  { save }: Account,
  { now, begin = 0, maxPerSecond, graceSeconds }: Pace,
): AcceptedScore {
  if (reported <= known.score) return { ...known, score: reported };
  const from = Math.max(known.until ?? begin, (save.since ?? 0) - graceSeconds);
  const more = Math.min(reported - known.score, Math.floor(maxPerSecond * Math.max(0, now - from)));
  return more ? { score: known.score + more, until: from + more / maxPerSecond } : known;
}
