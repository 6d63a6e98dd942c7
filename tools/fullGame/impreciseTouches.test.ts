/*
 * Simulates imprecise touches of several kinds in one open game, and expects the game to
 * understand each of them. The finger and the window opener share that game, and `countTrials`
 * returns the results for each kind of touch. The random numbers are seeded, and the original
 * generator is put back at the end.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { createPlayerSave } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';
import { HeadlessGame } from './HeadlessGame';
import { ImpreciseFinger } from './ImpreciseFinger';
import { countTrials, createTouchTrials } from './touchTrials';
import { WindowOpener } from './WindowOpener';

const HOURS = Number(process.env.SOAK_HOURS ?? 0);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/**
 * Unset or 0 hours give 15 trials of each kind, and 0.25 hours give 25. Rounding up keeps at least
 * one trial for tiny positive values.
 */
const TRIALS_PER_KIND = HOURS ? Math.ceil(100 * HOURS) : 15;

test('understands a finger that trembles, slips, misses, flicks and taps twice', { timeout: 1_800_000 }, async () => {
  const { random } = Math;
  const folder = mkdtempSync(join(tmpdir(), 'thumb-'));
  const played = await createPlayerSave({ level: '14', guides: 'done', diamonds: '600', energy: '300' });
  const environment = new GameEnvironment(folder, { played, playMoney: true, start: calendarDay(16) });
  await environment.server.start();
  const game = new HeadlessGame(environment);
  Math.random = seededRandom(SEED);
  try {
    await game.open();
    const counts = await countTrials(
      createTouchTrials(new ImpreciseFinger(game), new WindowOpener(game)),
      TRIALS_PER_KIND,
    );
    if (HOURS) console.table(counts);
    for (const [what, each] of Object.entries(counts)) {
      // Every trial must be heard, so a short run needs exactly 15 heard and none lost or
      // misunderstood. The kind of touch is the message of a failure.
      expect(each, what).toEqual({ heard: TRIALS_PER_KIND, lost: 0, misunderstood: 0 });
    }
    expect(game.logged.error).toEqual([]);
  } finally {
    Math.random = random;
    await game.close();
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
});
