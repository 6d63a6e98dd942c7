/*
 * Plays 13 days of a pass with a bot and prints how far it comes each day. A first bot brings the
 * game to level 14, then the pass starts at the current time, and a second bot plays the sittings
 * of the chosen habit. Meanwhile a listener sums up the handed-in orders, and the figures at the
 * end are built from these sums. The only expectation is that the second bot has no faults; the
 * tables are there to be read.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { numbers } from '#board/testing/RulesPlay';
import { classByName, type NewClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import '#pass/orders/RosePassTaskBottom';
import '#pass/orders/RosePassTaskHandler';
import '#pass/rows';
import { SDKManager } from '#platform/SDKManager';
import { EnActivityType } from '#schema/pb';
import { orderHandedIn } from '#tasks/orderMoments';
import { TaskRewardType } from '#tasks/TaskInterface';
import { BoardBot } from './BoardBot';
import { openGame } from './openGame';
import { worthOf } from './planOrders';

/* How far somebody comes on the garden pass: too long for every day, `npm run soak -- --season` plays it. */

const SEED = Number(process.env.SOAK_SEED ?? 1);
const LEVEL = 14;
const DAYS = 13;
const DAY = 86_400;
/** Hours at which a player sits down, and seconds that it lasts. */
const HABITS = { 'five visits': [8, 12.5, 16, 19.5, 22.5], casual: [12.5, 20.5] };
const SITTING = 8 * 60;

afterEach(() => {
  vi.restoreAllMocks();
});

test.runIf(process.env.SOAK_SEASON)('a season of the garden pass', { timeout: 1_800_000 }, async () => {
  const random = numbers(SEED);
  vi.spyOn(Math, 'random').mockImplementation(random);
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  // Values other than `casual`, such as `1`, play the five visits.
  const habit = process.env.SOAK_SEASON === 'casual' ? 'casual' : 'five visits';
  const { stage, screen, orders, rooms } = await openGame();
  // The last argument gives this bot endless energy, as in soak.test.ts. The season gets a bot of
  // its own below, so the energy and orders of this climb stay out of its rows.
  const youth = new BoardBot(screen, orders, rooms, random, true);
  while (screen.save.level < LEVEL) await youth.act();

  const startTime = TickManager.timestamp;
  const [endTime, endShowTime] = [startTime + DAYS * DAY, startTime + (DAYS + 1) * DAY];
  const type = EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD;
  ActivityManager.data = [{ activityId: '1', type, startTime, endTime, startShowTime: startTime, endShowTime }];
  stage.entry.addManager(ActivityManager);
  const pass = stage.controller(classByName('MainPassCardViewController') as NewClass<BasePassCardViewController>);
  // The screen would be open for a moment only.
  vi.spyOn(pass, 'showView').mockImplementation(() => void pass.getAllRewards());
  // Must come after `showView` is replaced, so that a call during the start already reaches the
  // replacement.
  pass.gameStart();

  const worth = { roses: 0, all: 0 };
  let earned = 0;
  // Attached after the climb to the level, so the sums cover only orders of the season. Orders of
  // type 7 count in both sums, which makes `roses / all` a share.
  orderHandedIn.attach('EntrustController', ({ taskItems, rewardItems, taskType }) => {
    const sum = taskItems.reduce((all, { goodId }) => all + worthOf(goodId), 0);
    worth.all += sum;
    if (taskType === 7) worth.roses += sum;
    earned += rewardItems.reduce(
      (all, { type: kind, count }) => all + (kind === TaskRewardType.RosePassItem ? count : 0),
      0,
    );
  });

  const bot = new BoardBot(screen, orders, rooms, random);
  const rows: object[] = [];
  for (let day = 1; day <= DAYS; day++) {
    const hours = HABITS[habit];
    for (const [place, hour] of hours.entries()) {
      const end = bot.seconds + SITTING;
      await bot.leaveAndReturn(1);
      while (bot.seconds < end && (await bot.step())) {}
      // After the last sitting, the next one is the first of the following day: from 22.5 to 8 +
      // 24 = 32 are 570 minutes. The loop below starts at minute 8, for the sitting itself, and so
      // passes 562 minutes in steps of one.
      const next = hours[place + 1] ?? (hours[0] ?? 0) + 24;
      for (let minute = SITTING / 60; minute < (next - hour) * 60; minute++) {
        stage.host.clock.forward(60_000);
        await stage.frames(1, 60);
      }
    }
    rows.push({
      day,
      level: screen.save.level,
      passLevel: pass.reached,
      points: pass.passCardValue,
      energy: bot.energy,
      orders: bot.done.orders,
    });
  }
  console.table(rows);
  const merged = pass.passCardValue - earned;
  // Points that no order gave count as merged. With 60 points from orders and 30 others, `pairs`
  // is 2 * 30 / 60 = 1.
  console.log(habit, {
    forRoses: worth.roses / worth.all,
    pairs: (2 * merged) / earned,
    earned,
    energy: bot.energy / DAYS,
  });
  expect(bot.faults).toEqual([]);
});
