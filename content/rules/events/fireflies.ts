import { packs } from '#config/packNumber';
import { list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';

/**
 * Minimum value of `fireflyFirstPoints`, the points at the start of the event. With fewer points, players with few
 * visits may never see a shining producer.
 */
const MIN_FIRST_POINTS = 60;

export function checkFireflies({ rows, report, has, pack }: Inspection): void {
  const stages = rows('fireflyForestLevels');
  if (!stages.length || stages.some(({ level }, i) => Number(level) !== i + 1))
    report('fireflyForestLevels', 'must have the stages 1, 2, 3 ... in order');
  for (const row of stages) {
    const where = `stage ${row.level} of the fireflies`;
    if (!(number(row.totalScore) > 0)) report(where, 'needs a goal above 0');
    for (const [time, range] of [
      [row.addTime, row.addRange],
      [row.addThatTime, row.addThatRange],
    ]) {
      const [least = Number.NaN, most = Number.NaN] = list(range).map(Number);
      if (!(number(time) > 0 && most > 0 && least <= most))
        report(where, 'a team would never catch a firefly: check the times and ranges');
    }
    // `winKingReward` and `loseReward` can be empty.
    for (const id of [row.winReward, ...list(row.winKingReward), ...list(row.loseReward)])
      if (!has('propss', id)) report(where, `no bundle ${id}`);
  }
  if (!(pack('fireflyFirstPoints') >= MIN_FIRST_POINTS))
    report(
      `packs ${packs.fireflyFirstPoints[0]}`,
      `below ${MIN_FIRST_POINTS}, players with few visits never see a shining producer`,
    );
}
