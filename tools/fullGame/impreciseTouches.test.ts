import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { wishedPlayer } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { Household } from './GameEnvironment';
import { Session } from './HeadlessGame';
import { Thumb } from './ImpreciseFinger';
import { countTrials, thumbTrials } from './touchTrials';
import { Windows } from './WindowOpener';

const HOURS = Number(process.env.SOAK_HOURS ?? 0);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** Of each kind. */
const TIMES = HOURS ? Math.ceil(100 * HOURS) : 15;

test('a thumb that trembles, slips, misses, flicks and taps twice is understood', { timeout: 1_800_000 }, async () => {
  const { random } = Math;
  const folder = mkdtempSync(join(tmpdir(), 'thumb-'));
  const played = await wishedPlayer({ level: '14', guides: 'done', diamonds: '600', energy: '300' });
  const household = new Household(folder, { played, playMoney: true, start: calendarDay(16) });
  await household.server.start();
  const session = new Session(household);
  Math.random = seededRandom(SEED);
  try {
    await session.open();
    const tally = await countTrials(thumbTrials(new Thumb(session), new Windows(session)), TIMES);
    if (HOURS) console.table(tally);
    for (const [what, each] of Object.entries(tally)) {
      expect(each, what).toEqual({ heard: TIMES, lost: 0, misunderstood: 0 });
    }
    expect(session.logged.error).toEqual([]);
  } finally {
    Math.random = random;
    await session.close();
    await household.server.stop();
    rmSync(folder, { recursive: true });
  }
});
