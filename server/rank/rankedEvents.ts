import type { PassCardData } from '#schema/pb';
import passes from '../../content/passes.json';
import type { GameTables, Row, TableName } from '../GameTables';
import { notesIn, readPart } from '../save/readPart';
import type { SaveParts } from '../save/saveParts';
import type { EventRun } from './RankRun';

/** Functions that the rankings need for an event. */
export interface RankedEvent {
  readonly scoreIn: (parts: SaveParts, eventRun: EventRun) => number;
  /**
   * Points for the highest level of the pass, not counting the level that repeats. The scores of simulated players are
   * based on it.
   */
  readonly goal: (tables: GameTables) => number;
  /** Level for a score, for the list that shows levels. */
  readonly levelAt: (tables: GameTables, score: number) => number;
}

/** The fields of a row in content/passes.json that are used here. */
interface RankedPass {
  readonly event: number;
  readonly levels: string;
  readonly ranked?: boolean;
  readonly cups?: object;
}

/** The events whose pass is "ranked" in content/passes.json. Their prizes are in the table "activityRankRewards". */
export const rankedEvents: ReadonlyMap<number, RankedEvent> = new Map(
  Object.values<RankedPass>(passes)
    .filter(({ ranked }) => ranked)
    .map(({ event, levels, cups }) => [event, byPass(levels, cups ? inCup : inRun)]),
);

function inRun(parts: SaveParts, { activityId }: EventRun): number {
  const records = recordsIn(parts);
  return records.find((each) => each.activityId === activityId)?.exp ?? 0;
}

/**
 * Points of the current event run. The record of a cup continues over several runs, so the points from before the run
 * are subtracted.
 */
function inCup(parts: SaveParts, { activityId, param = '' }: EventRun): number {
  const record = recordsIn(parts).find(({ cupId }) => cupId === param);
  const ranked = notesIn(parts).rankedCups[param];
  return ranked?.run === activityId ? Math.max(0, (record?.exp ?? 0) - ranked.before) : 0;
}

const recordsIn = (parts: SaveParts): readonly PassCardData[] => readPart(parts, 'passCardData').passCardDatas;

/** Returns the functions for an event that is ranked by the points of its pass. */
function byPass(levels: string, scoreIn: typeof inRun): RankedEvent {
  const rows = (tables: GameTables) =>
    tables
      .rows(levels as TableName)
      .filter(isLevel)
      .filter((row) => !row.pointLoop);
  return {
    scoreIn,
    goal: (tables) => Math.max(0, ...rows(tables).map(({ bpPoint }) => bpPoint)),
    levelAt: (tables, score) => rows(tables).filter(({ bpPoint }) => bpPoint <= score).length,
  };
}

const isLevel = (row: Row<TableName>): row is Row<'battlePasss'> => 'bpPoint' in row;
