import { groupBy } from '#framework/utils/lists';
import { number } from '../loadTables';
import { passes } from '../passes';
import type { Inspection } from './Inspection';
import { checkBundle } from './passes';

/** Number of gardens, to which groups of players belong. */
const GROUP_COUNT = 12;
/** Number of places with a reward: in the daily ranking, and in the ranking of a group. */
const REWARDED_PLACES = { day: 3, group: 10 } as const;
const DAY_RANKING = '2';
const GRADE_COUNT = 10;
/** Number of players in a group of the league. */
const GROUP_SIZE = 12;
/** Maximum number of rewards for a place. */
const MAX_ITEMS = 3;

export function checkRankings(inspection: Inspection): void {
  const { rows, report, checkText } = inspection;
  const prizes = groupBy(
    rows('activityRankRewards'),
    ({ activityType, rankType }) => `${activityType}, ${rankType === DAY_RANKING ? 'day' : 'group'}`,
  );
  for (const { id, propsId } of rows('activityRankRewards')) checkBundle(`prize ${id}`, propsId, MAX_ITEMS, inspection);
  // The number of places is checked only for passes. The table also contains rewards of matches, which have other
  // numbers of places.
  for (const { event } of Object.values(passes).filter(({ ranked }) => ranked))
    for (const [list, places] of Object.entries(REWARDED_PLACES)) {
      const all = prizes.get(`${event}, ${list}`) ?? [];
      if (all.length !== places || all.some(({ highestRank }, i) => number(highestRank) !== i + 1))
        report(`prizes of event ${event}, ${list}`, `needs rewards for ${places} places, in order`);
    }
  for (const { id, emailTitle, emailContent } of rows('activityRanks'))
    for (const key of [emailTitle, emailContent]) checkText(`rank mail ${id}`, key, 40);
  for (let garden = 1; garden <= GROUP_COUNT; garden++) {
    const number = String(garden).padStart(2, '0');
    checkText('groups', `UI_groupb_${number}`, 6);
    checkText('groups', `UI_signb_${number}`, 12);
  }
}

export function checkLeague(inspection: Inspection): void {
  const { rows, report, checkText } = inspection;
  for (let grade = 1; grade <= GRADE_COUNT; grade++) {
    checkText('league', `league_${grade}`, 4);
    const own = rows('rankActivityGrades').flatMap(({ id, grade: each }) => (number(each) === grade ? [id] : []));
    if (own.length !== 1)
      report('rankActivityGrades grade', `grade ${grade} needs exactly one row, but has ${own.join(', ') || 'none'}`);
    let next = 1;
    for (const row of rows('rankRewards').filter((each) => number(each.grade) === grade)) {
      const where = `league prize ${row.id}`;
      if (number(row.numberMin) !== next) report(where, `must start with place ${next} of grade ${grade}`);
      next = number(row.numberMax) + 1;
      checkBundle(where, row.reward, MAX_ITEMS, inspection);
    }
    if (next !== GROUP_SIZE + 1)
      report('rankRewards', `grade ${grade} ends with place ${next - 1}; a group has ${GROUP_SIZE}`);
  }
}
