import { type PassCardData, UserPassCardSchema } from '#schema/pb';
import passes from '../../content/passes.json';
import type { GameTables, Row, TableName } from '../GameTables';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';
import type { SaveParts } from '../save/saveParts';
import type { Round } from './RankRun';

/** What the rankings must know of an event. */
export interface RankedEvent {
  /** What the player has earned in a run, as the server's copy of the save says. */
  readonly scoreIn: (parts: SaveParts, round: Round) => number;
  /** With how many points somebody ends who plays every day: the neighbours are measured by it. */
  readonly goal: (tables: GameTables) => number;
  /** The level that so many points are, for the list of levels. */
  readonly levelAt: (tables: GameTables, score: number) => number;
}

/** A row of content/passes.json, as far as it counts here. */
interface RankedPass {
  readonly event: number;
  readonly levels: string;
  readonly ranked?: boolean;
  readonly cups?: object;
}

/** Every event whose pass is "ranked"; the prizes stand in the table "activityRankRewards". */
export const rankedEvents: ReadonlyMap<number, RankedEvent> = new Map(
  Object.values<RankedPass>(passes)
    .filter(({ ranked }) => ranked)
    .map(({ event, levels, cups }) => [event, byPass(levels, cups ? inCup : inRun)]),
);

function inRun(records: readonly PassCardData[], { activityId }: Round): number {
  return records.find((each) => each.activityId === activityId)?.exp ?? 0;
}

/** The record of a cup lasts from one run to the next: what was earned before does not count. */
function inCup(records: readonly PassCardData[], { activityId, param }: Round): number {
  const record = records.find(({ cupId }) => cupId === param);
  return record?.rankedRun === activityId ? Math.max(0, (record.exp ?? 0) - (record.expBefore ?? 0)) : 0;
}

/** By the points of a pass; bought ones do not count. */
function byPass(levels: string, score: typeof inRun): RankedEvent {
  const rows = (tables: GameTables) =>
    tables
      .rows(levels as TableName)
      .filter(isLevel)
      .filter((row) => !row.pointLoop);
  return {
    scoreIn: (parts, round) => score(readPart(parts, Part.Passes, UserPassCardSchema).passCardDatas, round),
    goal: (tables) => Math.max(0, ...rows(tables).map(({ bpPoint }) => bpPoint)),
    levelAt: (tables, score) => rows(tables).filter(({ bpPoint }) => bpPoint <= score).length,
  };
}

const isLevel = (row: Row<TableName>): row is Row<'battlePasss'> => 'bpPoint' in row;
