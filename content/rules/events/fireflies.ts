import { packs } from '#config/packNumber';
import { list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';

/** Smallest number of points with which a producer lights up on the first evening. */
const FIRST_POOL = 60;

export function checkFireflies({ rows, bad, has, pack }: Inspection): void {
  const stages = rows('fireflyForestLevels');
  if (!stages.length || stages.some(({ level }, i) => Number(level) !== i + 1))
    bad('fireflyForestLevels', 'has the stages 1, 2, 3 ... in order');
  for (const row of stages) {
    const where = `stage ${row.level} of the fireflies`;
    if (!(number(row.totalScore) > 0)) bad(where, 'has no goal');
    for (const [time, range] of [
      [row.addTime, row.addRange],
      [row.addThatTime, row.addThatRange],
    ]) {
      const [least = Number.NaN, most = Number.NaN] = list(range).map(Number);
      if (!(number(time) > 0 && most > 0 && least <= most)) bad(where, 'a team that never catches one');
    }
    // A lost match can have no reward.
    for (const id of [row.winReward, ...list(row.winKingReward), ...list(row.loseReward)])
      if (!has('propss', id)) bad(where, `no bundle ${id}`);
  }
  if (!(pack('fireflyFirstPoints') >= FIRST_POOL))
    bad(`packs ${packs.fireflyFirstPoints[0]}`, `below ${FIRST_POOL} rare players never see a lit producer`);
}
