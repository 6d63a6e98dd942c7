import { seededRandom } from '#board/testing/RulesPlay';
import { encodeParts, joinParts } from '#data/saveBytes';
import { partsOf } from '#data/saveParts';
import { BoardBot } from '#tools/soak/BoardBot';
import { openGame } from '#tools/soak/openGame';
import { liveDay, nextDay } from '#tools/soak/visits';

/** Hours of play at one level after which something must be wrong. */
const STUCK = 12;
/** The same in days. */
const OLD = 100;

/** Without an end in a few hours, or in five visits a day: then stores and producers are what players really have. */
export type Youth = 'tireless' | 'visits';

/**
 * Lets a bot play a new game until it reaches the level; `keep` gets the save at each level on the way. The game's time
 * begins at `start`, in milliseconds.
 */
export async function growUp(
  level: number,
  start: number,
  keep: (level: number, save: Uint8Array) => void,
  youth: Youth = 'tireless',
): Promise<void> {
  const usual = Math.random;
  const random = seededRandom(1);
  Math.random = random;
  try {
    const game = await openGame(start);
    const { screen, orders, rooms } = game;
    const bot = new BoardBot(screen, orders, rooms, random, youth === 'tireless');
    let known = 0;
    let since = 0;
    const isThere = () => {
      if (screen.save.level > known) {
        known = screen.save.level;
        since = bot.seconds;
        keep(known, joinParts(encodeParts(partsOf(screen.save.userDataModel))));
      }
      if (bot.seconds - since > STUCK * 3600) throw new Error(`The bot does not get beyond level ${known}.`);
      return known >= level;
    };
    if (youth === 'tireless') while (!isThere()) await bot.act();
    for (let day = 0; !isThere() && day < OLD; day++) {
      await liveDay(game, bot, nextDay(start / 1000) + day * 86_400, 'five', { leaves: isThere });
    }
  } finally {
    Math.random = usual;
  }
}
