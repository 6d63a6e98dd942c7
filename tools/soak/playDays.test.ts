/*
 * Runs `playDays` either as a report for designers or as a quick check, depending on the
 * environment variables. The report plays the chosen visits and prints a table for the board, one
 * for each event and one for the rewards. The quick check plays one day with all events that have
 * a bot. Both fail on any fault.
 */
import { expect, test } from 'vitest';
import { openEvents } from '../openEvents';
import { playedEvents } from './eventPlays';
import { playDays } from './playDays';
import type { VisitsPerDay } from './visits';

/*
 * With `npm run test:soak -- --count five` or `--event 45`, prints what a player does in some days, and the progress in
 * an event.
 */

const { SOAK_VISITS, SOAK_EVENT = '', SOAK_LEVEL, SOAK_DAYS, SOAK_SEED } = process.env;
/**
 * The level, the days and the seed alone don't start the report, they only adjust it.
 */
const hasOptions = Boolean(SOAK_VISITS || SOAK_EVENT);
const DAY = 86_400;

/** Returns the length of the event run in days, or 3 without an event. */
function daysOf(event: string): number {
  // With several events, only the first run sets the length. A run of 6.5 days is rounded up to 7.
  const [{ startTime, endTime } = { startTime: 0, endTime: 3 * DAY }] = openEvents(event) ?? [];
  return Math.ceil((endTime - startTime) / DAY);
}

test.runIf(hasOptions).each((SOAK_VISITS ? [SOAK_VISITS] : ['one', 'five']) as VisitsPerDay[])(
  'plays with %s visits a day',
  async (visits) => {
    const events = SOAK_EVENT ? SOAK_EVENT.split(',').map(Number) : [];
    // `||` is used for the numbers because `??` would turn a variable that is set but empty into
    // 0.
    const { days: rows, faults } = await playDays({
      level: Number(SOAK_LEVEL || 12),
      visits,
      days: Number(SOAK_DAYS || daysOf(SOAK_EVENT)),
      seed: Number(SOAK_SEED || 1),
      events,
    });
    const printTable = (what: string, table: readonly object[]) => {
      console.log(`Visits a day: ${visits}, ${what}, totals from the first day on:`);
      console.table(table);
    };
    printTable(
      'the board',
      rows.map(({ reached, won, ...done }) => done),
    );
    // An event may lack progress on some days, so names are collected over all days and the gaps
    // become empty rows.
    const names = new Set(rows.flatMap(({ reached }) => [...reached.keys()]));
    for (const name of names) {
      printTable(
        name,
        rows.map(({ reached }) => reached.get(name) ?? {}),
      );
    }
    if (names.size) {
      printTable(
        'rewards from events in energy',
        rows.map(({ won }) => won),
      );
    }
    expect(faults).toEqual([]);
  },
  3_600_000,
);

test.skipIf(hasOptions)(
  'plays all events at once without an error',
  async () => {
    const { days, faults } = await playDays({ level: 20, visits: 'one', days: 1, events: playedEvents, isNew: true });
    // Shows that the bot really played, since an idle day would have no faults either.
    expect(days[0]?.energy).toBeGreaterThan(0);
    expect(faults).toEqual([]);
  },
  120_000,
);
