import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { wishedPlayer } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { Shown } from './DisplayCheck';
import { Curious } from './ExploringBot';
import { Household } from './GameEnvironment';
import { Impatience } from './HastyTouches';
import { Session } from './HeadlessGame';
import { Evening } from './PlayingBot';
import { Books } from './ResourceCounter';
import { openButtons } from './readScreen';
import { Grants, resourcesOf } from './ServerGrants';
import { Patience } from './StuckDetector';

const LONG = process.env.SOAK_HOURS !== undefined;
const HOURS = Number(process.env.SOAK_HOURS ?? 0.15);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** Chests to choose from, boxes, parcels, presents and producers: whatever a second touch could spoil. */
const THINGS = '10249,10249,10250,10229,10230,10226,10215,10217,10281,10111,10121';
/** Of the things that he does, so many only try what can be done with something. */
const FIDGETS = 1 / 4;

test('hasty fingers lose, double and pay nothing, and the screen tells the truth', { timeout: 1_800_000 }, async () => {
  const { random } = Math;
  const folder = mkdtempSync(join(tmpdir(), 'impatience-'));
  const played = await wishedPlayer({ level: '14', guides: 'done', diamonds: '600', energy: '300', items: THINGS });
  const household = new Household(folder, { played, start: calendarDay(0) });
  await household.server.start();
  const [books, grants] = [new Books(), new Grants()];
  const session = new Session(household);
  Math.random = seededRandom(SEED);
  try {
    await session.open();
    const hands = new Impatience(session);
    const evening = new Evening(session);
    const curious = new Curious(session, openButtons, new Map(), () => false);
    const [patience, shown] = [new Patience(), new Shown()];
    while (session.played < HOURS * 3600) {
      const isBusy = (await curious.act()) || (Math.random() < FIDGETS && (await hands.fidget()));
      if (!isBusy) await evening.act();
      patience.watch(await session.look());
      shown.watch(session.played);
    }
    await session.upload();
    if (LONG) console.log(hands.done, evening.done);
    const unexplained = books.unexplained(resourcesOf(played ?? new Map()), grants.arrived);
    expect([...hands.faults, ...shown.faults, ...patience.lost, ...unexplained]).toEqual([]);
    expect(session.logged.error).toEqual([]);
    expect(hands.done.again).toBeGreaterThan(0);
  } finally {
    Math.random = random;
    await session.close();
    await household.server.stop();
    rmSync(folder, { recursive: true });
  }
});
