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
const HOURS = Number(process.env.SOAK_HOURS ?? 0.15);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** Chests to choose from, boxes, parcels, presents and producers: whatever a second touch could spoil. */
const ITEMS = '10249,10249,10250,10229,10230,10226,10215,10217,10281,10111,10121';
/** Of the things that he does, so many only try what can be done with something. */
const RANDOM_TAP_SHARE = 1 / 4;

test('hasty fingers lose, double and pay nothing, and the screen tells the truth', { timeout: 1_800_000 }, async () => {
  const { random } = Math;
  const folder = mkdtempSync(join(tmpdir(), 'impatience-'));
  const played = await createPlayerSave({ level: '14', guides: 'done', diamonds: '600', energy: '300', items: ITEMS });
  const environment = new GameEnvironment(folder, { played, start: calendarDay(0) });
  await environment.server.start();
  const [resourceCounter, serverGrants] = [new ResourceCounter(), new ServerGrants()];
  const session = new HeadlessGame(environment);
  Math.random = seededRandom(SEED);
  try {
    await session.open();
    const touches = new HastyTouches(session);
    const bot = new PlayingBot(session);
    const explorer = new ExploringBot(session, openButtons, new Map(), () => false);
    const [stuckDetector, displayCheck] = [new StuckDetector(), new DisplayCheck()];
    while (session.playedSeconds < HOURS * 3600) {
      const isBusy = (await explorer.act()) || (Math.random() < RANDOM_TAP_SHARE && (await touches.tapRandomItem()));
      if (!isBusy) await bot.act();
      stuckDetector.watch(await session.readScreen());
      displayCheck.watch(session.playedSeconds);
    }
    await session.upload();
    if (LONG) console.log(touches.done, bot.done);
    const unexplained = resourceCounter.findDifferences(resourcesOf(played ?? new Map()), serverGrants.received);
    expect([...touches.faults, ...displayCheck.faults, ...stuckDetector.problems, ...unexplained]).toEqual([]);
    expect(session.logged.error).toEqual([]);
    expect(touches.done.again).toBeGreaterThan(0);
  } finally {
    Math.random = random;
    await session.close();
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
});
