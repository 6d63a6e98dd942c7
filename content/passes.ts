import { readFileSync } from 'node:fs';

/** Tables of levels have the same columns. */
export type LevelTable = 'battlePasss' | 'mainLineBattlepasss' | 'cardBattlePasss';
/** What opens a track, or two of them. */
export type Track = 'middle' | 'high' | 'both';
/** The till's ids by the tracks that they open. */
type Goods = Readonly<Partial<Record<Track, string>>>;

export interface Pass {
  readonly event: number;
  readonly levels: LevelTable;
  readonly ranked?: boolean;
  readonly sells?: Goods;
  /** What is sold beside each of the cups. */
  readonly cups?: Readonly<Record<string, Goods>>;
  /** The till's names for its ids. */
  readonly titles?: Readonly<Record<string, string>>;
}

/** passes.json, by the names of the passes' controllers. */
export const passes: Readonly<Record<string, Pass>> = JSON.parse(
  readFileSync(new URL('passes.json', import.meta.url), 'utf8'),
);
