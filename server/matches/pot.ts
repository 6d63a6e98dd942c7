import { randomFrom } from '#content/rivals';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { rankTypeOfRound, rewardRowsOf } from '#rank/rankRewards';
import { EnActivityType } from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import { pick } from '../pick';
import { readPart } from '../save/readPart';
import type { MatchedEvent } from './matchedEvents';
import { LAST_HIT } from './sharedGoal';

/**
 * Four players break a pot together. Each hit costs a stick. All players get a reward, and those who have hit the pot
 * also get a prize for their place.
 */
export const pot: MatchedEvent = {
  seatCount: 4,
  searchSeconds: 8,
  tutorialMatch: 0,
  hasSharedGoal: true,
  goal: (tables, round) => rowsOf(tables, round)[0]?.hits ?? 0,
  // The simulated players of the tutorial have some hits at the start and leave the rest to the player.
  pace: (_tables, round) =>
    round ? { pointsPerVisit: 4, visitsPerDay: [0.25, 16] } : { pointsPerVisit: 0, startPoints: [3, 2, 1] },
  scoreIn(parts, activityId) {
    const { halloweenData } = readPart(parts, 'activityData');
    if (halloweenData?.activityId !== activityId) return undefined;
    const { resMap } = readPart(parts, 'resourceData');
    const unspentItems = resMap.find(({ type }) => type === ResourceType.Hammer)?.value ?? 0;
    return { match: halloweenData.joinCnt ?? 0, score: halloweenData.score ?? 0, unspentItems };
  },
  rewardsOf(tables, round, place, { room, score, extra }) {
    const { joinReward, lastHitReward } = rewardBundlesOf(tables, round, room);
    const places = rewardRowsOf(tables.rows('activityRankRewards'), EVENT, rankTypeOfRound(round));
    const won = [joinReward, extra === LAST_HIT && lastHitReward, score > 0 && places[place - 1]?.propsId];
    return won.flatMap((bundle) => (bundle && tables.bundle(bundle)) || []);
  },
};

const EVENT = EnActivityType.ACTIVITY_TYPE_HALLOWEEN;

/** Ids of two reward bundles: for all players of a match room, and for the player with the last hit. */
export function rewardBundlesOf(tables: GameTables, round: number, room: string) {
  const rows = rowsOf(tables, round);
  const row = pick(rows, ({ weight }) => weight, randomFrom(`${room}:rewards`)());
  return { joinReward: row?.JoinPropsId ?? '', lastHitReward: row?.lastHitPropsId ?? '' };
}

/** Returns the table rows of a round. If the table ends before this round, returns the rows of its last round. */
function rowsOf(tables: GameTables, round: number): readonly Row<'halloweenCnts'>[] {
  const rows = tables.rows('halloweenCnts');
  const last = Math.max(...rows.map(({ joinCnt }) => joinCnt));
  return rows.filter(({ joinCnt }) => joinCnt === Math.min(round, last));
}
