import { afterEach, expect, test, vi } from 'vitest';
import { numbers } from '#board/testing/RulesPlay';
import { encodeParts, joinParts } from '#data/saveBytes';
import { OPERATION_LOG, partsOf } from '#data/saveParts';
import { engine } from '#engine/Engine';
import { life } from '#engine/life';
import { EventManager } from '#framework/EventManager';
import { TickManager } from '#framework/TickManager';
import type { BoardScreen } from '#hosts/headless/BoardScreen';
import { BoardBot } from './BoardBot';
import { openGame } from './openGame';

const HOURS = Number(process.env.SOAK_HOURS ?? 1);
const SEED = Number(process.env.SOAK_SEED ?? 1);
const TIRELESS = process.env.SOAK_TIRELESS === '1';
const SAMPLES = 12;
/** The same warning may come so often in an hour. */
const WARNINGS = 20;

type Sample = Record<'nodes' | 'listeners' | 'timers' | 'tweens' | 'ticking' | 'save', number>;

function measure({ save }: BoardScreen): Sample {
  let nodes = 0;
  let listeners = 0;
  engine.root.walk((node) => {
    nodes++;
    listeners += node.listenerCount;
  });
  const events: Map<string, Map<number, unknown>> = Reflect.get(EventManager.instance ?? {}, 'records') ?? new Map();
  for (const records of events.values()) listeners += records.size;
  const ticks: readonly unknown[] = Reflect.get(TickManager, 'secondListeners');
  // The server books the log of gains and empties it.
  const parts = new Map(encodeParts(partsOf(save.userDataModel)));
  parts.delete(OPERATION_LOG);
  return {
    nodes,
    listeners,
    timers: engine.scheduler.count,
    tweens: engine.tweens.count,
    ticking: ticks.length + life.runningCount,
    save: joinParts(parts).length,
  };
}

/** The calmest moments of the last third against those of the middle one: what comes and goes does not count. */
function grows(samples: readonly Sample[], key: keyof Sample): boolean {
  const values = samples.map((each) => each[key]);
  const third = Math.floor(values.length / 3);
  // The save tells of more and more discoveries.
  const slack = key === 'save' ? 1.25 : 1.05;
  return Math.min(...values.slice(-third)) > Math.min(...values.slice(third, -third)) * slack + 5;
}

afterEach(() => {
  vi.restoreAllMocks();
});

test('a long evening on the board leaves everything level, and every item in its place', {
  timeout: 900_000,
}, async () => {
  const random = numbers(SEED);
  vi.spyOn(Math, 'random').mockImplementation(random);
  const { stage, screen, orders, rooms } = await openGame();
  const bot = new BoardBot(screen, orders, rooms, random, TIRELESS);
  const samples: Sample[] = [];
  for (let sample = 1; sample <= SAMPLES; sample++) {
    while (bot.seconds < (sample * HOURS * 3600) / SAMPLES) await bot.act();
    await bot.wait(10);
    samples.push(measure(screen));
  }
  const said = new Map<string, number>();
  for (const line of stage.logged('warn')) {
    // The stage has blank figures.
    if (line.includes('has no animation')) continue;
    const words = line.replace(/^\[WARN\]\[[^\]]*\] /, '');
    said.set(words, (said.get(words) ?? 0) + 1);
  }
  if (process.env.SOAK_HOURS) {
    console.table(samples);
    console.log({ ...bot.done, energy: bot.energy, level: screen.save.level, stars: bot.stars });
    console.log(said);
  }
  expect(bot.faults).toEqual([]);
  expect(stage.logged('error')).toEqual([]);
  expect([...said].filter(([, times]) => times > WARNINGS * Math.max(1, HOURS))).toEqual([]);
  const growing = (Object.keys(samples[0] ?? {}) as (keyof Sample)[]).filter((key) => grows(samples, key));
  expect(growing).toEqual([]);
  expect(bot.done.orders).toBeGreaterThan(0);

  const { owned } = screen;
  screen.save.updateUserData();
  screen.save.updateUserShortcutData();
  expect(screen.owned).toEqual(owned);
});
