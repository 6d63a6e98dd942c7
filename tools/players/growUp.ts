import { numbers } from '#board/testing/RulesPlay';
import { encodeParts, joinParts } from '#data/saveBytes';
import { partsOf } from '#data/saveParts';
import { BoardBot } from '#tools/soak/BoardBot';
import { openGame } from '#tools/soak/openGame';

/** Hours of play at one level after which something must be wrong. */
const STUCK = 12;

/**
 * Lets a bot play a new game until it reaches the level; `keep` gets the save at each level on the way. The game's time
 * begins at `start`, in milliseconds.
 */
export async function growUp(
  level: number,
  start: number,
  keep: (level: number, save: Uint8Array) => void,
): Promise<void> {
  const usual = Math.random;
  const random = numbers(1);
  Math.random = random;
  try {
    const { screen, orders, rooms } = await openGame(start);
    const bot = new BoardBot(screen, orders, rooms, random, true);
    const note = () => keep(screen.save.level, joinParts(encodeParts(partsOf(screen.save.userDataModel))));
    note();
    for (let known = screen.save.level, since = 0; known < level; ) {
      await bot.act();
      if (screen.save.level > known) {
        known = screen.save.level;
        since = bot.seconds;
        note();
      }
      if (bot.seconds - since > STUCK * 3600) throw new Error(`The bot does not get beyond level ${known}.`);
    }
  } finally {
    Math.random = usual;
  }
}
