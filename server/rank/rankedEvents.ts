import { EnActivityType as Event, UserPassCardSchema } from '#schema/pb';
import type { GameTables } from '../GameTables';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';
import type { SaveParts } from '../save/saveParts';

/** What the rankings must know of an event. */
export interface RankedEvent {
  /** What the player has earned in a run, as the server's copy of the save says. */
  readonly scoreIn: (parts: SaveParts, activityId: string) => number;
  /** With how many points somebody ends who plays every day: the neighbours are measured by it. */
  readonly goal: (tables: GameTables) => number;
  /** The level that so many points are, for the list of levels. */
  readonly levelAt: (tables: GameTables, score: number) => number;
}

/** Who ranks the players of an event adds a line; the prizes stand in the table "activityRankRewards". */
export const rankedEvents: ReadonlyMap<number, RankedEvent> = new Map([
  [Event.ACTIVITY_TYPE_MAIN_PASS_CARD, byPass('battlePasss')],
]);

/** Ranked by the points of a pass; bought ones do not count. */
function byPass(levels: 'battlePasss'): RankedEvent {
  return {
    scoreIn: (parts, activityId) => {
      const { passCardDatas } = readPart(parts, Part.Passes, UserPassCardSchema);
      return passCardDatas.find((run) => run.activityId === activityId)?.exp ?? 0;
    },
    goal: (tables) => Math.max(...tables.rows(levels).map((row) => (row.pointLoop ? 0 : row.bpPoint))),
    levelAt: (tables, score) => tables.rows(levels).filter((row) => !row.pointLoop && row.bpPoint <= score).length,
  };
}
