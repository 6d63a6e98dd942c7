import { spawnSync } from 'node:child_process';
import { parseArgs } from 'node:util';
import { plan } from '#content/calendar';
import { PLAYER_TYPES } from './fullGame/CalendarReport';
import { VISIT_HOURS } from './soak/visits';

/**
 * `npm run test:soak -- --hours 2 --seed 7`: bots play without a screen on a fast clock. One plays the board and one the kitchen,
 * and both count every item; with `--tireless` the first one's energy comes back at once. The others touch the whole game
 * on the real server: one comes back to it several times; one has hasty fingers, which touch again before the game has
 * answered or hold a thing while another one taps, and all that he has is counted afterwards; one has a thumb that misses,
 * slips, flicks and taps twice, and counts what is heard (`npm run test:touch` does the same on a real page); one tries every button of
 * every place, and comes home from wherever it leads; one looks behind every door for buttons that lie under others;
 * one touches any place of the screen, and goes on in its rhythm whatever opens; one leaves the game open over each
 * midnight of the calendar; one waits for files that are never answered, for each that a place asks for; one touches
 * every button of every place and then every other in haste, with files that come late, and `--part 2/8` is his second eighth of all
 * pairs (some hundred hours). They fail when anything keeps growing, an
 * error is logged, a warning repeats, something is lost, doubled, paid unasked or paid unseen, or the screen shows something
 * else than the save holds.
 *
 * For designers: `npm run test:soak -- --event 45` lets somebody who comes once and somebody who comes five times a day play
 * that event over its whole run, and tells how far they get, also on its pass, and what they win, in energy. Several at
 * once save time: `--event 36,58 --days 3`. `--count five --level 14 --days 3` tells the energy, merges, orders and stars
 * of such days. The first one at a level takes some minutes longer. An event is played by the "play.ts" in its folder.
 *
 * `npm run test:soak -- --days 30 --seed 7` is a month of somebody's life: three short visits a day with the calendar's own
 * events, by touches on the real server. He follows red dots, takes what is offered and looks into what is new; with
 * `--pays` he buys now and then. What he holds must be what he had, gained and spent. About half an hour; `--level 1`
 * begins with a newcomer, `--trace FILE` writes down every tap and the errors that followed it. `--life one`, `five` or
 * `buyer` is the whole calendar as one of three people lives it; it ends with how far he came in each event, and what
 * everything that he got was worth in energy. `--from 28 --days 28` is its second half, `--from 50 --days 20` crosses its turn.
 * With `--cuts` the line is cut now and then, answers get lost, pages end in the middle of something, and all is accounted
 * for none the less. Else some nights find him still there at midnight, and his morning must be that of a fresh start. All of
 * them go to the kitchen, to cups and to small boards and come home, and complain when they are held up.
 */
const { values } = parseArgs({
  options: {
    hours: { type: 'string', default: '2' },
    seed: { type: 'string', default: '1' },
    tireless: { type: 'boolean' },
    event: { type: 'string' },
    count: { type: 'string' },
    days: { type: 'string' },
    life: { type: 'string' },
    from: { type: 'string' },
    pays: { type: 'boolean' },
    cuts: { type: 'boolean' },
    level: { type: 'string' },
    trace: { type: 'string' },
    part: { type: 'string' },
  },
});

if (values.life && !(values.life in PLAYER_TYPES))
  throw new Error(`--life can be ${Object.keys(PLAYER_TYPES).join(' or ')}.`);
if (values.count && !(values.count in VISIT_HOURS))
  throw new Error(`--count can be ${Object.keys(VISIT_HOURS).join(' or ')}.`);

const hours = [
  'tools/soak/soak.test.ts',
  'tools/soak/kitchen.test.ts',
  'tools/fullGame/longPlay.test.ts',
  'tools/fullGame/hastyTouches.test.ts',
  'tools/fullGame/impreciseTouches.test.ts',
  'tools/fullGame/buttonTour.test.ts',
  'tools/fullGame/coveredButtons.test.ts',
  'tools/fullGame/randomTaps.test.ts',
  'tools/fullGame/openOverMidnight.test.ts',
  'tools/fullGame/unansweredFiles.test.ts',
  'tools/fullGame/buttonPairs.test.ts',
];
const isRun = values.event !== undefined || values.count !== undefined;
const days = values.days ?? (values.life && String(plan.days));
const isMonth = days !== undefined;
const tests = isRun ? ['tools/soak/playDays.test.ts'] : isMonth ? ['tools/fullGame/dailyVisits.test.ts'] : hours;
const { status } = spawnSync('npx', ['vitest', 'run', '--project', 'node', ...tests], {
  stdio: 'inherit',
  env: {
    ...process.env,
    SOAK_EVENT: values.event ?? '',
    SOAK_VISITS: values.count ?? '',
    SOAK_HOURS: values.hours,
    SOAK_SEED: values.seed,
    SOAK_PART: values.part ?? '',
    SOAK_TIRELESS: values.tireless ? '1' : '',
    ...(days && { SOAK_DAYS: days }),
    SOAK_LIFE: values.life ?? '',
    SOAK_FROM: values.from ?? '',
    SOAK_PAYS: values.pays ? '1' : '',
    SOAK_CUTS: values.cuts ? '1' : '',
    SOAK_LEVEL: values.level ?? '',
    SOAK_TRACE: values.trace ?? '',
  },
});
process.exitCode = status ?? 1;
