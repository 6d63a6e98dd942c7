import { seededRandom } from '#board/testing/RulesPlay';
import { encodeParts, joinParts } from '#data/models/saveBytes';
import { partsOf } from '#data/models/saveParts';
import { BoardBot } from '#tools/soak/BoardBot';
import { openGame } from '#tools/soak/openGame';
import { nextDay, playDay } from '#tools/soak/visits';

/** If a level takes longer, the bot is stuck. */
const MAX_HOURS_PER_LEVEL = 12;
/** Limit in days for the play style `visits`. */
const MAX_DAYS = 100;

/**
 * `tireless` has endless energy. `visits` plays five times a day, so the warehouse and the producers are like those of
 * real players.
 */
export type PlayStyle = 'tireless' | 'visits';

/**
 * Lets a bot play a new game until it reaches a level. `onLevel` gets the save at each level on the way. `start` is the
 * game time in milliseconds.
 */
export async function createSaves(
  level: number,
  start: number,
  onLevel: (level: number, save: Uint8Array) => void,
  playStyle: PlayStyle = 'tireless',
): Promise<void> {
  const originalRandom = Math.random;
  const random = seededRandom(1);
  Math.random = random;
  try {
    const game = await openGame(start);
    const { screen, orders, rooms } = game;
    const bot = new BoardBot(screen, orders, rooms, random, playStyle === 'tireless');
    let lastLevel = 0;
    let lastLevelSeconds = 0;
    const hasLevel = () => {
      if (screen.save.level > lastLevel) {
        lastLevel = screen.save.level;
        lastLevelSeconds = bot.seconds;
        onLevel(lastLevel, joinParts(encodeParts(partsOf(screen.save.userDataModel))));
      }
      if (bot.seconds - lastLevelSeconds > MAX_HOURS_PER_LEVEL * 3600)
        throw new Error(
          `The bot has not reached the next level after ${lastLevel} within ${MAX_HOURS_PER_LEVEL} hours of game time.`,
        );
      return lastLevel >= level;
    };
    if (playStyle === 'tireless') while (!hasLevel()) await bot.act();
    for (let day = 0; !hasLevel() && day < MAX_DAYS; day++) {
      await playDay(game, bot, nextDay(start / 1000) + day * 86_400, 'five', { shouldStop: hasLevel });
    }
  } finally {
    Math.random = originalRandom;
  }
}
