import { seededRandom } from '#board/testing/RulesPlay';
import { BoardBot } from './BoardBot';
import { openGame } from './openGame';
import { liveDay, nextDay } from './visits';

export interface Effort {
  readonly orders: number;
  readonly energy: number;
}

const DAY = 86_400;

/** What one new player does until he has the level, five visits a day; fails when that takes more days. */
export async function growOld(seed: number, level: number, days: number): Promise<Effort> {
  const chance = Math.random;
  const random = seededRandom(seed);
  Math.random = random;
  try {
    const game = await openGame();
    const { screen, orders, rooms, stage } = game;
    const bot = new BoardBot(screen, orders, rooms, random);
    const isThere = () => screen.save.level >= level;
    const start = nextDay(stage.host.clock.now() / 1000);
    for (let day = 0; day < days && !isThere(); day++) {
      await liveDay(game, bot, start + day * DAY, 'five', { leaves: isThere });
    }
    if (bot.faults.length) throw new Error(`Player ${seed}: ${bot.faults.join('; ')}`);
    if (!isThere()) throw new Error(`Player ${seed} is only at level ${screen.save.level} after ${days} days.`);
    return { orders: bot.done.orders, energy: bot.energy };
  } finally {
    Math.random = chance;
  }
}
