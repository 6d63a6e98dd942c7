export interface Rival {
  readonly userId: string;
  readonly nickName: string;
  /** A frame of the atlas of avatars. */
  readonly systemAvatar: string;
  readonly level: number;
  /** What he has at the end. */
  readonly points: number;
  readonly sittings: readonly {
    readonly from: number;
    readonly length: number;
    readonly share: number;
    readonly orders: number;
  }[];
}

export interface Contest {
  /** One for each ranking, round and group, such as "2601:group:7". */
  readonly seed: string;
  readonly count?: number;
  readonly begin: number;
  readonly end: number;
  readonly best: number;
  readonly middle: number;
  readonly usual?: number;
  readonly level?: number;
}

export function makeRivals(contest: Contest): Rival[];
export function pointsOf(rival: Rival, now: number): number;
export function rankingAt(
  rivals: readonly Rival[],
  now: number,
  since?: number,
): { readonly person: Rival; readonly value: number }[];
/** The same numbers from 0 to 1 for the same seed. */
export function randomFrom(seed: string): () => number;
