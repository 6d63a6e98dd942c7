import { randomFrom } from '#content/rivals';
import { ResourceType } from '#framework/ResourceDefine';
import { prizesOf, rankTypeOfRound } from '#rank/prizes';
import { EnActivityType, UserActivityDataSchema, UserResourceDataSchema } from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import { pick } from '../pick';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';
import type { MatchedEvent } from './matchedEvents';
import { LAST } from './sharedGoal';

/** Four players beat one pot, a stick a hit. Whoever was there gets something, and who has hit also for his place. */
export const pot: MatchedEvent = {
  seats: 4,
  opensAfter: 8,
  guided: 0,
  shared: true,
  goal: (tables, round) => rowsOf(tables, round)[0]?.hits ?? 0,
  // The ghosts of the first pot have left it for the newcomer to break.
  pace: (_tables, round) => (round ? { visit: 4, visits: [0.25, 16] } : { visit: 0, ahead: [3, 2, 1] }),
  scoreIn(parts, activityId) {
    const { halloweenData } = readPart(parts, Part.Events, UserActivityDataSchema);
    if (halloweenData?.activityId !== activityId) return undefined;
    const { resMap } = readPart(parts, Part.Resources, UserResourceDataSchema);
    const purse = resMap.find(({ type }) => type === ResourceType.Hammer)?.value ?? 0;
    return { match: halloweenData.joinCnt ?? 0, score: halloweenData.score ?? 0, purse };
  },
  prizesOf(tables, round, place, { room, score, extra }) {
    const { joinReward, lastHitReward } = rewardsOf(tables, round, room);
    const places = prizesOf(tables.rows('activityRankRewards'), EVENT, rankTypeOfRound(round));
    const won = [joinReward, extra === LAST && lastHitReward, score > 0 && places[place - 1]?.propsId];
    return won.flatMap((bundle) => (bundle && tables.bundle(bundle)) || []);
  },
};

const EVENT = EnActivityType.ACTIVITY_TYPE_HALLOWEEN;

/** Bundles that everybody in a room can get. */
export function rewardsOf(tables: GameTables, round: number, room: string) {
  const rows = rowsOf(tables, round);
  const row = pick(rows, ({ weight }) => weight, randomFrom(`${room}:rewards`)());
  return { joinReward: row?.JoinPropsId ?? '', lastHitReward: row?.lastHitPropsId ?? '' };
}

/** The rows for a round; beyond the table its last round repeats. */
function rowsOf(tables: GameTables, round: number): readonly Row<'halloweenCnts'>[] {
  const rows = tables.rows('halloweenCnts');
  const last = Math.max(...rows.map(({ joinCnt }) => joinCnt));
  return rows.filter(({ joinCnt }) => joinCnt === Math.min(round, last));
}
