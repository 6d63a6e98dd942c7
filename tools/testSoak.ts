import { spawnSync } from 'node:child_process';
import { parseArgs } from 'node:util';
import { plan } from '#content/calendar';
import { PLAYER_TYPES } from './fullGame/CalendarReport';
import { VISIT_HOURS } from './soak/visits';

/**
 * `npm run test:soak` lets bots play without a screen, on a fast clock. The tests fail if something grows without end,
 * if an error is logged or a warning is repeated often, if items or currencies are lost, doubled or spent without a
 * price, or if the screen does not show what the save contains.
 *
 * Without `--event`, `--count`, `--days` or `--life`, these tests run:
 * - bots on the main board and in the kitchen, which count all items. `--tireless` refills the energy at once
 * - the whole game on a real server, with several visits
 * - touches that are hasty, imprecise, or at random points
 * - the buttons of many pages: where they lead, and if other nodes cover them
 * - two quick taps on any two buttons. All pairs take some hundred hours, so `--part 2/8` tests only the second eighth
 * - a game that is open at midnight, and files that get no answer
 *
 * `--hours 2` is the game time of the tests that have no fixed end. `--seed 7` changes the random numbers.
 *
 * For designers:
 * - `--event 45` plays an event from its start to its end, with one visit a day and with five. Prints the progress and
 * the value of the rewards in energy. `--event 36,58 --days 3` plays two events at once. Only events with a play.ts
 * have a bot
 * - `--count five --level 14 --days 3` prints the energy, merges, orders and stars of three days with five visits
 *
 * `--days 30` plays three short visits a day on a real server, with the events of the calendar. All gains and costs
 * must be explained. It takes about half an hour. More options:
 * - `--level 1`: the player starts at this level instead of 18
 * - `--from 28`: starts on day 28 of the event calendar
 * - `--pays`: the player buys goods
 * - `--cuts`: adds connection failures, lost answers, server restarts, and pages that are closed abruptly
 * - `--life one`, `five` or `buyer`: plays the whole event calendar as one of three typical players, and prints a
 * report
 * - `--trace FILE`: writes a log of all taps, and of the errors after them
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
