/*
 * Plays the game against a local server on chosen calendar days and lets a tour press one button
 * after another. Each day gets its own temporary folder, save and server, and starts from the same
 * random seed. A run passes if neither the tour nor the game's error log holds a fault and the
 * tour knows a way to each expected place.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { createPlayerSave } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';

const SEED = Number(process.env.SOAK_SEED ?? 1);
/**
 * Only the presence of the variable counts here, so even SOAK_HOURS=0 selects the long run.
 */
const LONG = process.env.SOAK_HOURS !== undefined;
/** Days of the event calendar. The first one has the cooking contest, the others have other events. */
const DAYS = LONG ? [16, 5, 11, 26, 33, 38, 46, 55] : [16];
const USUAL_PLACES = ['home', 'the board', "the cup's room", "the cup's board"];

test.each(DAYS)(
  'day %i: every button leads somewhere, and every place has a way back to the room',
  { timeout: 600_000 },
  async (day) => {
    const { random } = Math;
    // Resets the modules, because a new browser page would load them again.
    vi.resetModules();
    // Static imports would keep the modules from before the reset, so these are loaded here, anew
    // for each day.
    const [{ HeadlessGame }, { ButtonTour }, { PlayingBot }, { openButtons }] = await Promise.all([
      import('./HeadlessGame'),
      import('./ButtonTour'),
      import('./PlayingBot'),
      import('./readScreen'),
    ]);
    const folder = mkdtempSync(join(tmpdir(), 'tour-'));
    const played = await createPlayerSave({ level: '20', guides: 'done', diamonds: '600', energy: '300' });
    const environment = new GameEnvironment(folder, { played, playMoney: true, start: calendarDay(day) });
    await environment.server.start();
    const game = new HeadlessGame(environment);
    // Seeded after the setup, so that random numbers drawn there don't shift the sequence that the
    // tour gets.
    Math.random = seededRandom(SEED);
    try {
      await game.open();
      const tour = new ButtonTour(game, openButtons, new PlayingBot(game));
      const places = day === 16 ? [...USUAL_PLACES, 'the kitchen'] : USUAL_PLACES;
      // A short run ends when the bot has reached all these places.
      while ((LONG || !places.every((place) => tour.ways.has(place))) && (await tour.tryNextButton()));
      await tour.returnHome();
      expect([...tour.faults, ...(game.logged.error ?? [])]).toEqual([]);
      expect([...tour.ways.keys()]).toEqual(expect.arrayContaining(places));
    } finally {
      Math.random = random;
      await game.close();
      await environment.server.stop();
      rmSync(folder, { recursive: true });
    }
  },
);
