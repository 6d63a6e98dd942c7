import { list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';

/** Number of texts for a won round. The game chooses one at random. */
const CHEERS = 12;
const TITLES = '0,1,2,3,4,5,6,7';

export function checkFanMeeting({ rows, bad, has, text }: Inspection): void {
  const rounds = rows('fansWarRouds');
  for (const { id, fansCount, aiFactorC, enemyFansRange } of rounds) {
    if (!(number(fansCount) > 0) || !(number(aiFactorC) > 0)) bad(`round ${id}`, 'would never end');
    if (list(enemyFansRange).length !== 2) bad(`round ${id}`, 'draws its rival between two numbers');
  }
  if (!rounds.some(({ loop }) => loop === '1')) bad('fansWarRouds', 'no round repeats');
  for (let cheer = 1; cheer <= CHEERS; cheer++) text('texts', `superstar_end_text_${cheer}`, 40);
  text('texts', 'superstar_end_text_lose', 40);

  const titles = rows('fansWarLevels');
  if (titles.map(({ level }) => level).join() !== TITLES) bad('fansWarLevels', 'has not the levels 0 to 7');
  if (titles[0]?.fansCount !== '0') bad('fansWarLevels', 'somebody without fans has no title');
  for (const { id, rewardId, desc } of titles) {
    if (!has('propss', rewardId)) bad(`title ${id}`, `no bundle ${rewardId}`);
    text(`title ${id}`, desc, 4);
  }
}
