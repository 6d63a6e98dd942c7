/*
 * Lets a bot play the board for hours of game time, then checks its faults, the logged errors and
 * warnings, and the growth of the sampled counts. A first series of samples that shows growth is
 * not a failure yet: it leads to a second series, which decides. At the end, the save updates its
 * data, and the owned items must be the same as before.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { BoardBot } from './BoardBot';
import { countGameObjects, findGrowth, RepeatedLines, type Sample } from './growthChecks';
import { openGame } from './openGame';

const HOURS = Number(process.env.SOAK_HOURS ?? 1);
const SEED = Number(process.env.SOAK_SEED ?? 1);
const HAS_ENDLESS_ENERGY = process.env.SOAK_TIRELESS === '1';
const SAMPLE_COUNT = 12;
/** Factors by which these values may grow while the test plays for a second time. */
const SECOND_PLAY_GROWTH: Sample = { save: 1.25, nodes: 1.01, listeners: 1.01 };
/** Limit for each warning, not for all warnings together. */
const MAX_WARNINGS_PER_HOUR = 20;

afterEach(() => {
  vi.restoreAllMocks();
});

test('keeps every item during a long play on the board, and nothing grows without end', {
  timeout: 900_000,
}, async () => {
  const random = seededRandom(SEED);
  vi.spyOn(Math, 'random').mockImplementation(random);
  const { stage, screen, orders, rooms } = await openGame();
  const bot = new BoardBot(screen, orders, rooms, random, HAS_ENDLESS_ENERGY);
  const play = async (): Promise<Sample[]> => {
    const start = bot.seconds;
    const samples: Sample[] = [];
    for (let sample = 1; sample <= SAMPLE_COUNT; sample++) {
      // With one hour and 12 samples, a sample is due every 300 seconds. Each limit counts from
      // `start`, not from the previous sample, so an action that runs over does not shift the
      // later ones.
      while (bot.seconds < start + (sample * HOURS * 3600) / SAMPLE_COUNT) await bot.act();
      await bot.wait(10);
      samples.push(countGameObjects(screen.save));
    }
    return samples;
  };
  let samples = await play();
  let growth = findGrowth(samples);
  if (growth.length > 0) {
    // Goes on in the same game with the same bot, and replaces the first samples.
    samples = await play();
    growth = findGrowth(samples, SECOND_PLAY_GROWTH);
  }
  const repeatedLines = new RepeatedLines();
  // Ignores this warning, because skeletons have no animations in this test.
  for (const line of stage.logTexts('warn')) if (!line.includes('has no animation')) repeatedLines.add(line);
  if (process.env.SOAK_HOURS) {
    console.table(samples);
    console.log({ ...bot.done, energy: bot.energy, level: screen.save.level, stars: bot.stars });
    console.log(repeatedLines.counts);
  }
  expect(bot.faults).toEqual([]);
  expect(stage.logTexts('error')).toEqual([]);
  // `bot.seconds` includes a second play, so two hours allow 40 of the same warning. Plays under
  // an hour still allow 20.
  expect(repeatedLines.listMoreThan(MAX_WARNINGS_PER_HOUR * Math.max(1, bot.seconds / 3600))).toEqual([]);
  expect(growth).toEqual([]);
  expect(bot.done.orders).toBeGreaterThan(0);

  // Read before the two updates, so that the comparison notices an item that they drop or add.
  const { ownedItemIds } = screen;
  screen.save.updateUserData();
  screen.save.updateUserShortcutData();
  expect(screen.ownedItemIds).toEqual(ownedItemIds);
});
