/*
 * Plays the game headlessly against a server of its own, mixing hasty second touches with ordinary
 * play, and expects that no resource changes without an explanation. In each step the exploring
 * bot goes first, then perhaps a random item is tapped, and the playing bot acts only if neither
 * did anything. Two watchers check every step, and their findings are joined with the touch faults
 * and the resource differences at the end.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { createPlayerSave } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { DisplayCheck } from './DisplayCheck';
import { ExploringBot } from './ExploringBot';
import { GameEnvironment } from './GameEnvironment';
import { HastyTouches } from './HastyTouches';
import { HeadlessGame } from './HeadlessGame';
import { PlayingBot } from './PlayingBot';
import { ResourceCounter } from './ResourceCounter';
import { openButtons } from './readScreen';
import { resourcesOf, ServerGrants } from './ServerGrants';
import { StuckDetector } from './StuckDetector';

const LONG = process.env.SOAK_HOURS !== undefined;
/**
 * Hours of played time, not real time: the default of 0.15 ends the loop at 0.15 * 3600 = 540
 * played seconds.
 */
const HOURS = Number(process.env.SOAK_HOURS ?? 0.15);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** Items on which a second touch could have a wrong effect: producers, boxes, and items that contain energy. */
const ITEMS = '10249,10249,10250,10229,10230,10226,10215,10217,10281,10111,10121';
/** Chance of a tap on a random item if `ExploringBot` has done nothing in this step. */
const RANDOM_TAP_SHARE = 1 / 4;

test('loses, doubles and sells nothing if the player touches again too early', { timeout: 1_800_000 }, async () => {
  const { random } = Math;
  const folder = mkdtempSync(join(tmpdir(), 'impatience-'));
  const played = await createPlayerSave({ level: '14', guides: 'done', diamonds: '600', energy: '300', items: ITEMS });
  const environment = new GameEnvironment(folder, { played, start: calendarDay(0) });
  await environment.server.start();
  const [resourceCounter, serverGrants] = [new ResourceCounter(), new ServerGrants()];
  const game = new HeadlessGame(environment);
  Math.random = seededRandom(SEED);
  try {
    await game.open();
    const touches = new HastyTouches(game);
    const bot = new PlayingBot(game);
    const explorer = new ExploringBot(game, openButtons, new Map(), () => false);
    const [stuckDetector, displayCheck] = [new StuckDetector(), new DisplayCheck()];
    while (game.playedSeconds < HOURS * 3600) {
      // The random number is drawn only if the explorer did nothing, so about one in four of those
      // steps tries a tap. If that tap finds nothing to do, the playing bot still gets its turn.
      const isBusy = (await explorer.act()) || (Math.random() < RANDOM_TAP_SHARE && (await touches.tapRandomItem()));
      if (!isBusy) await bot.act();
      stuckDetector.watch(await game.readScreen());
      displayCheck.watch(game.playedSeconds);
    }
    await game.upload();
    if (LONG) console.log(touches.done, bot.done);
    const unexplained = resourceCounter.findDifferences(resourcesOf(played ?? new Map()), serverGrants.granted);
    expect([...touches.faults, ...displayCheck.faults, ...stuckDetector.problems, ...unexplained]).toEqual([]);
    expect(game.logged.error).toEqual([]);
    // Without a second touch, the empty fault lists above would prove nothing.
    expect(touches.done.again).toBeGreaterThan(0);
  } finally {
    Math.random = random;
    await game.close();
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
});
