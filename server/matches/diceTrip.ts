import type { UserActivityData } from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import { readPart } from '../save/readPart';
import type { MatchedEvent } from './matchedEvents';

const FIELD_COUNT = 30;
/** Number of fields that simulated players pass for each point. */
const FIELDS_PER_POINT = 4;

/** Rules of the dice trip, in which four players move around a board with dice. */
export const diceTrip: MatchedEvent = {
  seatCount: 4,
  searchSeconds: 6,
  goal: (tables, match) => stageOf(tables, match)?.target ?? 0,
  pace: () => ({ pointsPerVisit: 7 }),
  scoreIn(parts, activityId) {
    const { christmasData: record }: UserActivityData = readPart(parts, 'activityData');
    if (record?.activityId !== activityId) return undefined;
    return { score: record.matchScore ?? 0, extra: record.selfGridId ?? '' };
  },
  extraOf: (_tables, _match, score) => String(((score * FIELDS_PER_POINT) % FIELD_COUNT) + 1),
  rewardsOf: (tables, match, place) => tables.bundle(stageOf(tables, match)?.rankGift[place - 1] ?? '') ?? [],
};

export function stageOf(tables: GameTables, match: number): Row<'xmasStages'> | undefined {
  const stages = tables.rows('xmasStages');
  return match >= 1 ? stages[Math.min(match, stages.length) - 1] : undefined;
}

/** Id of the match's map. The maps are used in turn. */
export function mapOf(tables: GameTables, match: number): string {
  const maps = tables.rows('richmanmapss');
  return maps[(match - 1) % maps.length]?.id ?? '';
}
