import assert from 'node:assert/strict';
import { randomUUID } from 'node:crypto';
import { appendFileSync, cpSync, mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import type { Browser } from 'playwright';
import { PLAY_RECEIPT } from '#server/requests/receipts';
import { type RunningPage, recordFor, startPage } from '#tools/dev';
import { buildMini, RUNTIMES, type RuntimeName } from '#tools/mini/build';
import { checkServer } from '../tools/checkServer.mjs';
import { type Phone, PhonePlayer, WINDOW } from './mini/PhonePlayer';
import { Player } from './Player';
import { playScript, runScript } from './playScript';

/*
 * Plays the mini games and quick games on test doubles of their runtimes:
 * `npm run test:mini -- [--shots FOLDER] [vivo huawei ...]`
 * FOLDER gets screenshots and the logs of the games.
 *
 * `wechat --server http://localhost:3000` lets a new player finish the tutorial and buy diamonds on your own game server.
 * It works with all runtimes.
 */

const FOLDER = fileURLToPath(new URL('mini', import.meta.url));
/** File name of each runtime's test double, if it is not "wechat". */
const DOUBLES: Partial<Record<RuntimeName, string>> = { huawei: 'huawei', oppo: 'oppo', vivo: 'vivo' };
const SCREEN = { viewport: WINDOW, deviceScaleFactor: 2, hasTouch: true, isMobile: true };
const PLAYS_AT_ONCE = 3;
/** Errors that the test doubles log for a silent sound, and the game for errors that no code has caught. */
const FORBIDDEN_ERROR = /^error .*(The player does not hear|Uncaught error|Not caught:)/;
/**
 * The server has this build record, which belongs to a later version than the mini games. Its lists of bundles don't
 * exist.
 */
const NEXT_RECORD = 'web|/api|resources||next|next|com.picnickiosk.game|2.0.0|0|9999999999999||/';
/** Number of log lines that are printed after a failure. */
const LAST_LINES = 40;

const { values, positionals } = parseArgs({
  options: { shots: { type: 'string' }, server: { type: 'string' } },
  allowPositionals: true,
});
const { shots, server: ownServer } = values;
const names = (positionals.length ? positionals : Object.keys(RUNTIMES)) as RuntimeName[];
await checkServer(values);
if (shots) mkdirSync(shots, { recursive: true });

async function playOn(name: RuntimeName, browser: Browser, game: RunningPage): Promise<void> {
  const page = await browser.newPage(SCREEN);
  const lines: string[] = [];
  page.on('console', (message) => {
    const line = `${message.type()} ${message.text()}`;
    lines.push(line);
    if (shots) appendFileSync(join(shots, `${name}.log`), `${line}\n`);
  });
  const picture = (stage: string) => shots && page.screenshot({ path: join(shots, `${name}-${stage}.png`) });
  if (game.server) await page.route('**/assets/bundle_build.txt*', (route) => route.fulfill({ body: NEXT_RECORD }));
  await page.exposeFunction('pay', (order?: string | number) => pay(game, order));
  const query = new URLSearchParams({
    double: `/mini/doubles/${DOUBLES[name] ?? 'wechat'}.js`,
    object: RUNTIMES[name].object,
    game: `/mini/${name}/game.js`,
    player: `${name}-${randomUUID()}`,
    time: String(game.server?.world.clock.now() ?? Math.floor(Date.now() / 1000)),
  });
  await page.goto(`${game.address}mini/page.html?${query}`);
  const onStage = async (stage: string) => {
    console.log(`${name}: ${stage}`);
    await picture(stage.replaceAll(' ', '-'));
  };
  const phone: Phone = (call, ...values) =>
    page.evaluate(
      ([name, given]) =>
        (window as unknown as { phone: Record<string, (...all: unknown[]) => never> }).phone[name]?.(...given) as never,
      [call, values] as const,
    );
  try {
    const player = new PhonePlayer(new Player(page), onStage, phone);
    await (game.server ? player.play() : player.buyAsNewcomer());
    assert.deepEqual(
      lines.filter((line) => FORBIDDEN_ERROR.test(line)),
      [],
    );
  } catch (error) {
    await picture('failed');
    console.error(`${name} failed. Its last lines:\n${lines.slice(-LAST_LINES).join('\n')}`);
    throw error;
  }
  await page.close();
}

/**
 * Tells the game server about a payment, as most payment services would. Returns the proof of the payment. `order` is the
 * id of an order, or an amount of credit in fen. Without it, only this proof can pay the order. Your own game server gets
 * no message.
 */
function pay({ server }: RunningPage, order?: string | number): string {
  if (!server) return PLAY_RECEIPT;
  const accounts = server.accounts.all();
  // Only the player on WeChat can use credit.
  if (typeof order === 'number') for (const { uid } of accounts) server.controls.topUp(uid, order);
  const payer = accounts.find(({ orders }) => orders.some(({ orderId }) => orderId === order));
  if (payer) server.controls.pay(payer.uid, String(order));
  return PLAY_RECEIPT;
}

async function playAll(browser: Browser, game: RunningPage): Promise<void> {
  const folder = join(game.data, 'page/mini');
  cpSync(FOLDER, folder, { recursive: true });
  const settings = join(game.data, 'settings.json');
  writeFileSync(settings, JSON.stringify({ appId: 'play', adUnitId: 'play' }));
  const server = game.address.replace(/\/$/, '');
  const brought = { settings, module: join(FOLDER, 'askGame.ts'), ...(ownServer && { record: recordFor(ownServer) }) };
  const waiting = [...names];
  const failures: unknown[] = [];
  const playInTurn = async () => {
    for (let name = waiting.shift(); name; name = waiting.shift()) {
      try {
        await buildMini(name, { server, folder: join(folder, name), ...brought });
        await playOn(name, browser, game);
      } catch (error) {
        failures.push(error);
      }
    }
  };
  await Promise.all(Array.from({ length: PLAYS_AT_ONCE }, playInTurn));
  if (failures.length) throw failures[0];
}

if (ownServer) runScript((data) => startPage(ownServer, { port: 0, data, quiet: true, page: 'content' }), playAll);
else playScript(playAll, { trustChannels: true, page: 'content', player: { level: '1', guides: 'done' } });
