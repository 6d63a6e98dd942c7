import { readJson } from './loadTables';

/** Names of tables with the levels of a pass. passes.json also uses others, which have the same columns. */
export type LevelTable = 'battlePasss' | 'mainLineBattlepasss' | 'cardBattlePasss';
/** Name of a paid track. `both` is a purchase that opens the two others. */
export type Track = 'middle' | 'high' | 'both';
/** Ids in the table `hotsells`, by the track that they open. */
type Goods = Readonly<Partial<Record<Track, string>>>;

export interface Pass {
  readonly event: number;
  readonly levels: LevelTable;
  readonly ranked?: boolean;
  readonly sells?: Goods;
  /** Tracks for sale in each cup, by the id of the cup. */
  readonly cups?: Readonly<Record<string, Goods>>;
  /** Names of the goods, by their id in the table `hotsells`. */
  readonly titles?: Readonly<Record<string, string>>;
  /** Name of the setting with the minimum level of the player. */
  readonly opensAt?: string;
}

/** Content of passes.json, by the name of the pass. */
export const passes: Readonly<Record<string, Pass>> = readJson('passes.json');
