import { groupBy } from '#framework/lists';
import { number } from '../loadTables';
import { passes } from '../passes';
import type { Inspection } from './Inspection';
import { checkBundle } from './passes';

/** Gardens whose players compete for a day. */
const GARDENS = 12;
/** Places that a pass's ranking pays, of a day and of a group. */
const PLACES = { day: 3, group: 10 } as const;
const DAY = '2';
const GRADES = 10;
/** In a group of the league. */
const PLAYERS = 12;
/** Goods that a prize has room for. */
const ROOM = 3;

export function checkRankings(inspection: Inspection): void {
  const { rows, bad, text } = inspection;
  const prizes = groupBy(
    rows('activityRankRewards'),
    ({ activityType, rankType }) => `${activityType}, ${rankType === DAY ? 'day' : 'group'}`,
  );
  for (const { id, propsId } of rows('activityRankRewards')) checkBundle(`prize ${id}`, propsId, ROOM, inspection);
  // Matches have prizes in the same table, with places of their own.
  for (const { event } of Object.values(passes).filter(({ ranked }) => ranked))
    for (const [list, places] of Object.entries(PLACES)) {
      const all = prizes.get(`${event}, ${list}`) ?? [];
      if (all.length !== places || all.some(({ highestRank }, i) => number(highestRank) !== i + 1))
        bad(`prizes of event ${event}, ${list}`, `${places} places, in order`);
    }
  for (const { id, emailTitle, emailContent } of rows('activityRanks'))
    for (const key of [emailTitle, emailContent]) text(`rank mail ${id}`, key, 40);
  for (let garden = 1; garden <= GARDENS; garden++) {
    const number = String(garden).padStart(2, '0');
    text('groups', `UI_groupb_${number}`, 6);
    text('groups', `UI_signb_${number}`, 12);
  }
}

export function checkLeague(inspection: Inspection): void {
  const { rows, bad, text } = inspection;
  for (let grade = 1; grade <= GRADES; grade++) {
    text('league', `league_${grade}`, 4);
    let next = 1;
    for (const row of rows('rankRewards').filter((each) => number(each.grade) === grade)) {
      const where = `league prize ${row.id}`;
      if (number(row.numberMin) !== next) bad(where, `place ${next} of grade ${grade} is due`);
      next = number(row.numberMax) + 1;
      checkBundle(where, row.reward, ROOM, inspection);
    }
    if (next !== PLAYERS + 1) bad('rankRewards', `grade ${grade} ends with place ${next - 1}; a group has ${PLAYERS}`);
  }
}
