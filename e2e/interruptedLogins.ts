import { setTimeout as pause } from 'node:timers/promises';
import type { Browser, Page } from 'playwright';
import type { Play } from '#tools/dev';
import { Tunnel } from './ConnectionProxy';
import { explain } from './failWithPicture';
import { PHONE, sideBySide } from './interruptedPlays';
import { STORY } from './Newcomer';
import type { Player } from './Player';
import { StubbornPlayer } from './RetryingPlayer';

interface Loss {
  /** After so many messages of the room: the seat and its state, the answer to the first heartbeat, the save. */
  readonly messages: number;
  /** For which the line is gone; none when the server restarts instead. */
  readonly seconds?: number;
}

/** Milliseconds: on this machine alone the whole login would be over before the line can go. */
const ANSWER = 300;
/** Seconds, once the line stands again. */
const PATIENCE = 60;
const LOSSES: readonly Loss[] = [2, 3, 4].flatMap((messages) => [
  { messages, seconds: 2 },
  { messages, seconds: 15 },
  { messages },
]);

/** Newcomers lose the line while the game logs them in, and once more at their next start. Each comes in soon. */
export async function loseLogins(browser: Browser, { address, server }: Play): Promise<void> {
  let restarting: Promise<void> | undefined;
  const restart = () => {
    restarting ??= server.restart().finally(() => {
      restarting = undefined;
      server.controls.delayAnswers(ANSWER);
    });
    return restarting;
  };
  server.controls.delayAnswers(ANSWER);
  await sideBySide(LOSSES, (loss) => lose(browser, address, loss, restart));
  server.controls.delayAnswers(0);
}

async function lose(
  browser: Browser,
  address: string,
  { messages, seconds }: Loss,
  restart: () => Promise<void>,
): Promise<void> {
  const trouble = seconds ? `the line is cut for ${seconds} s` : 'the server restarts';
  const tunnel = await Tunnel.to(address);
  const phone = await browser.newContext(PHONE);
  const page = await phone.newPage();
  const player = new StubbornPlayer(page);
  const happen = async () => {
    if (!seconds) return restart();
    tunnel.set('cut');
    await pause(seconds * 1000);
    tunnel.set('open');
  };
  try {
    for (const start of ['first', 'next']) {
      const happens = afterMessages(page, messages).then(happen);
      await page.goto(tunnel.address, { waitUntil: 'commit' });
      await happens;
      await player.until('he is in', () => isIn(player), PATIENCE);
      console.log(`Came in when ${trouble} after message ${messages} of the ${start} login.`);
    }
  } catch (error) {
    await explain(page, `${trouble} after message ${messages} of a login`, error);
  } finally {
    tunnel.close();
    await phone.close();
  }
}

/** The opening story begins, or the room shows at once: a story whose files are lost is left out. */
export async function isIn(player: Player): Promise<boolean> {
  const seen = await Promise.all([player.see(STORY[0] ?? ''), player.see('main_view')]);
  return seen.flat().length > 0;
}

/** However many connections they take: the server may restart for somebody else meanwhile. */
const afterMessages = (page: Page, count: number): Promise<void> =>
  new Promise((resolve) => {
    let heard = 0;
    page.on('websocket', (socket) => socket.on('framereceived', () => ++heard === count && resolve()));
  });
