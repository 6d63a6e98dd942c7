/*
 * Checks the pots and the prizes by place of the pot event. Pots are compared with each other,
 * because several can belong to one round (`joinCnt`), and the rounds must form a chain without
 * gaps.
 */
import { EnActivityType } from '#schema/generated/enums_pb';
import { is, number } from '../../loadTables';
import type { Inspection } from '../Inspection';

/**
 * Values of `rankType` for the rewards of the pot event: for later pots, for the tutorial's pot, and for the first pot
 * after the tutorial.
 */
const RANK_TYPES = ['10', '11', '12'];

export function checkPots({ rows, report, has }: Inspection): void {
  const pots = rows('halloweenCnts');
  for (const { id, joinCnt, lastHitPropsId, JoinPropsId, hits } of pots) {
    // Round 3 needs a pot for round 2, and round 1 needs one for round 0. Round 0 is its own
    // predecessor because of `Math.max`, so the chain ends there.
    const before = Math.max(0, number(joinCnt) - 1);
    if (!pots.some((pot) => Number(pot.joinCnt) === before))
      report(`pot ${id}`, `there is no pot for the round before ${joinCnt}`);
    if (pots.some((pot) => pot.joinCnt === joinCnt && pot.hits !== hits))
      report(`pot ${id}`, 'all pots of a round need the same number of hits');
    for (const bundle of [lastHitPropsId, JoinPropsId])
      if (!has('propss', bundle)) report(`pot ${id}`, `no bundle ${bundle}`);
  }
  const prizes = rows('activityRankRewards').filter(({ activityType }) =>
    is(activityType, EnActivityType.ACTIVITY_TYPE_HALLOWEEN),
  );
  for (const list of RANK_TYPES) {
    // The joined text also fixes the order of the rows, so the places 2,1,3,4 are reported.
    const places = prizes.filter(({ rankType }) => rankType === list).map(({ lowestRank }) => lowestRank);
    if (places.join() !== '1,2,3,4') report(`prizes of pots ${list}`, 'must have the places 1 to 4');
  }
}
