import { fileURLToPath } from 'node:url';
import { expect, test } from 'vitest';
import '#board/rules/allRules';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { PowerController } from '#data/PowerController';
import { encodeParts, joinParts } from '#data/saveBytes';
import { OPERATION_LOG, partsOf } from '#data/saveParts';
import { engine } from '#engine/Engine';
import { life } from '#engine/life';
import { EventManager } from '#framework/EventManager';
import { TickManager } from '#framework/TickManager';
import { BoardScreen } from '#hosts/headless/BoardScreen';
import { Stage } from '#hosts/headless/Stage';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { RoomViewController } from '#rooms/RoomViewController';
import '#tasks/handlers/MainTaskHandler';
import '#tasks/handlers/RandomLowlyTaskHandler';
import '#tasks/handlers/SmartTaskHandler';
import '#tasks/handlers/SublineTaskHandler';
import { TaskManager } from '#tasks/TaskManager';
import { readConfig } from '#tools/schema/packConfig';
import { BoardBot } from './BoardBot';

const HOURS = Number(process.env.SOAK_HOURS ?? 0.1);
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

/** Even the least of the last third is clearly above all of the middle one. */
function grows(values: readonly number[]): boolean {
  const third = Math.floor(values.length / 3);
  return Math.min(...values.slice(-third)) > Math.max(...values.slice(third, -third)) * 1.15 + 10;
}

test('a long evening on the board leaves everything level, and every item in its place', {
  timeout: 900_000,
}, async () => {
  const stage = new Stage();
  ClientConfigManager.override(readConfig([fileURLToPath(new URL('../../content/tables', import.meta.url))]));
  TickManager.syncTimestamp(stage.host.clock.now() / 1000);
  let orders: TaskManager | undefined;
  const screen = await BoardScreen.show(stage, () => {
    orders = stage.entry.addManager(TaskManager);
    orders.initTasks();
  });
  if (!orders) throw new Error('There are no orders.');
  stage.controller(PowerController).onGameStart();
  RoomConfigController.warmUp();
  const bot = new BoardBot(screen, orders, stage.controller(RoomViewController), SEED, TIRELESS);
  const samples: Sample[] = [];
  for (let sample = 1; sample <= SAMPLES; sample++) {
    while (bot.seconds < (sample * HOURS * 3600) / SAMPLES) await bot.act();
    await bot.wait(10);
    samples.push(measure(screen));
  }
  const said = new Map<string, number>();
  for (const line of stage.logged('warn')) {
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
  const growing = (Object.keys(samples[0] ?? {}) as (keyof Sample)[]).filter((key) =>
    grows(samples.map((each) => each[key])),
  );
  expect(growing).toEqual([]);
  expect(bot.done.orders).toBeGreaterThan(0);
});
