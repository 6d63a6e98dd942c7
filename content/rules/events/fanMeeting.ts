/*
 * Checks the rounds, end texts and titles of the fan event. Rounds are checked one by one and then
 * together, because one of them must repeat. The titles depend on their order in the table, so
 * their levels are compared as one list before the rows are checked.
 */
import { list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';

/** Number of texts for a won round. The game chooses one at random. */
const WIN_TEXTS = 12;
/**
 * One comparison with the joined levels finds a gap, a duplicate and a wrong order at once.
 */
const TITLE_LEVELS = '0,1,2,3,4,5,6,7';

export function checkFanMeeting({ rows, report, has, checkText }: Inspection): void {
  const rounds = rows('fansWarRouds');
  for (const { id, fansCount, aiFactorC, enemyFansRange } of rounds) {
    if (!(number(fansCount) > 0) || !(number(aiFactorC) > 0))
      report(`round ${id}`, 'needs fansCount and aiFactorC above 0, or it never ends');
    if (list(enemyFansRange).length !== 2) report(`round ${id}`, 'enemyFansRange needs two numbers');
  }
  if (!rounds.some(({ loop }) => loop === '1')) report('fansWarRouds', 'one round must repeat (loop 1)');
  for (let cheer = 1; cheer <= WIN_TEXTS; cheer++) checkText('texts', `superstar_end_text_${cheer}`, 40);
  checkText('texts', 'superstar_end_text_lose', 40);

  const titles = rows('fansWarLevels');
  if (titles.map(({ level }) => level).join() !== TITLE_LEVELS) report('fansWarLevels', 'must have the levels 0 to 7');
  // This reads the first row, so it relies on the order that the check above demands.
  if (titles[0]?.fansCount !== '0') report('fansWarLevels', 'the first title must need 0 fans');
  for (const { id, rewardId, desc } of titles) {
    if (!has('propss', rewardId)) report(`title ${id}`, `no bundle ${rewardId}`);
    checkText(`title ${id}`, desc, 4);
  }
}
