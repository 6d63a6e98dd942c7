import { setTimeout as pause } from 'node:timers/promises';
import type { Browser, Page } from 'playwright';
import type { RunningGame } from '#tools/dev';
import { ConnectionProxy } from './ConnectionProxy';
import { failWithPicture } from './failWithPicture';
import { PHONE, runInParallel } from './interruptedPlays';
import { STORY_BUTTONS } from './Newcomer';
import type { Player } from './Player';
import { RetryingPlayer } from './RetryingPlayer';

interface LoginFailure {
  /** Number of WebSocket messages that the page receives before the failure. */
  readonly messages: number;
  /** Seconds without a connection. undefined if the server restarts instead. */
  readonly seconds?: number;
}

/**
 * Delay of each answer. Without it, the login would end before the connection can fail, because browser and server are
 * on the same machine.
 */
const ANSWER_DELAY_MS = 300;
/** Time in which the game must open when the failure is over. */
const LOGIN_TIMEOUT_SECONDS = 60;
const LOGIN_FAILURES: readonly LoginFailure[] = [2, 3, 4].flatMap((messages) => [
  { messages, seconds: 2 },
  { messages, seconds: 15 },
  { messages },
]);

/**
 * Interrupts the first and the second login of new players at different moments. The game must open soon after the
 * connection is back.
 */
export async function testInterruptedLogins(browser: Browser, { address, server }: RunningGame): Promise<void> {
  let restarting: Promise<void> | undefined;
  const restart = () => {
    restarting ??= server.restart().finally(() => {
      restarting = undefined;
      server.controls.delayResponses(ANSWER_DELAY_MS);
    });
    return restarting;
  };
  server.controls.delayResponses(ANSWER_DELAY_MS);
  await runInParallel(LOGIN_FAILURES, (loss) => testInterruptedLogin(browser, address, loss, restart));
  server.controls.delayResponses(0);
}

async function testInterruptedLogin(
  browser: Browser,
  address: string,
  { messages, seconds }: LoginFailure,
  restart: () => Promise<void>,
): Promise<void> {
  const failure = seconds ? `the connection is cut for ${seconds} s` : 'the server restarts';
  const proxy = await ConnectionProxy.to(address);
  const phone = await browser.newContext(PHONE);
  const page = await phone.newPage();
  const player = new RetryingPlayer(page);
  const interrupt = async () => {
    if (!seconds) return restart();
    proxy.setState('cut');
    await pause(seconds * 1000);
    proxy.setState('open');
  };
  try {
    for (const start of ['first', 'next']) {
      const interruption = afterMessages(page, messages).then(interrupt);
      await page.goto(proxy.address, { waitUntil: 'commit' });
      await interruption;
      await player.until('the game is open', () => isInGame(player), LOGIN_TIMEOUT_SECONDS);
      console.log(`Passed: ${failure} after message ${messages} of the ${start} login.`);
    }
  } catch (error) {
    await failWithPicture(page, `${failure} after message ${messages} of a login`, error);
  } finally {
    proxy.close();
    await phone.close();
  }
}

/** True if the room is visible, or the first button of the opening story. */
export async function isInGame(player: Player): Promise<boolean> {
  const seen = await Promise.all([player.findVisible(STORY_BUTTONS[0] ?? ''), player.findVisible('main_view')]);
  return seen.flat().length > 0;
}

/** Resolves when the page has received `count` messages, over all WebSockets that it opens from now on. */
const afterMessages = (page: Page, count: number): Promise<void> =>
  new Promise((resolve) => {
    let heard = 0;
    page.on('websocket', (socket) => socket.on('framereceived', () => ++heard === count && resolve()));
  });
