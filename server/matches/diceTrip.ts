import { type UserActivityData, UserActivityDataSchema } from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';
import type { MatchedEvent } from './matchedEvents';

/** Fields of every map. */
const FIELDS = 30;
/** What somebody passes for a point. */
const FIELDS_A_POINT = 4;

/** The journey by dice: four players, and the more matches one has played, the further is the goal. */
export const diceTrip: MatchedEvent = {
  seats: 4,
  opensAfter: 6,
  goal: (tables, match) => stageOf(tables, match)?.target ?? 0,
  pace: () => ({ visit: 7 }),
  scoreIn(parts, activityId) {
    const { christmasData: record }: UserActivityData = readPart(parts, Part.Events, UserActivityDataSchema);
    if (record?.activityId !== activityId) return undefined;
    return { match: record.rewardCnt ?? 0, score: record.matchScore ?? 0, extra: record.selfGridId ?? '' };
  },
  extraOf: (_tables, _match, score) => String(((score * FIELDS_A_POINT) % FIELDS) + 1),
  prizesOf: (tables, match, place) => tables.bundle(stageOf(tables, match)?.rankGift[place - 1] ?? '') ?? [],
};

export function stageOf(tables: GameTables, match: number): Row<'xmasStages'> | undefined {
  const stages = tables.rows('xmasStages');
  return match >= 1 ? stages[Math.min(match, stages.length) - 1] : undefined;
}

/** The maps take turns. */
export function mapOf(tables: GameTables, match: number): string {
  const maps = tables.rows('richmanmapss');
  return maps[(match - 1) % maps.length]?.id ?? '';
}
