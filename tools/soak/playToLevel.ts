/*
 * Lets a bot play a fresh game day by day until it has the level, and gives back what that cost. A
 * fault of the bot, or a level not reached within the given days, becomes an error instead of a
 * result.
 */
import { seededRandom } from '#board/testing/RulesPlay';
import { BoardBot } from './BoardBot';
import { openGame } from './openGame';
import { nextDay, playDay } from './visits';

export interface Effort {
  readonly orders: number;
  readonly energy: number;
}

const DAY = 86_400;

/** Plays a new game up to a level, with five visits a day. Returns the orders and the energy that this has taken. */
export async function playToLevel(seed: number, level: number, days: number): Promise<Effort> {
  const originalRandom = Math.random;
  const random = seededRandom(seed);
  // Replaced before the game opens, so that draws during the opening follow the seed too. The
  // replacement is global until `finally`, so two plays at once in one process would mix their
  // draws.
  Math.random = random;
  try {
    const game = await openGame();
    const { screen, orders, rooms, stage } = game;
    const bot = new BoardBot(screen, orders, rooms, random);
    const hasLevel = () => screen.save.level >= level;
    const start = nextDay(stage.host.clock.now() / 1000);
    for (let day = 0; day < days && !hasLevel(); day++) {
      await playDay(game, bot, start + day * DAY, 'five', { shouldStop: hasLevel });
    }
    if (bot.faults.length) throw new Error(`Player ${seed}: ${bot.faults.join('; ')}`);
    if (!hasLevel()) throw new Error(`Player ${seed} is only at level ${screen.save.level} after ${days} days.`);
    return { orders: bot.done.orders, energy: bot.energy };
  } finally {
    Math.random = originalRandom;
  }
}
