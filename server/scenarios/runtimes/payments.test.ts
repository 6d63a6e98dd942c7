import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/ResourceDefine';
import type { Asked, MidasPayment, MiniGame } from '#hosts/mini/MiniGame';
import type { QuickGame } from '#hosts/mini/QuickGame';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { freshServer } from '../freshServer';
import type { GamePage } from '../GamePage';
import { buy, openTill } from '../openTill';
import { yes } from './answers';
import { miniGame } from './machines';

vi.setConfig({ testTimeout: 30_000 });

const { None, Cancel, Elsewhere } = PayFailCode;
const PACK = '180018';
const DIAMONDS = 80;

const world = freshServer(undefined, { trustChannels: true });
let page: GamePage;

/** What becomes of a payment once the runtime shows its sheet. */
interface Fate {
  /** The payment service tells the game server, now or after so many milliseconds. */
  readonly paid?: number;
  /** The runtime tells the game; nothing: it never says a word. */
  readonly said?: boolean;
}
let fate: Fate;

/** The sheet of a payment service. */
function askForMoney(payOut: () => void, { success, fail }: Asked<unknown>): void {
  const { paid, said } = fate;
  if (paid !== undefined) setTimeout(payOut, paid);
  if (said !== undefined) setTimeout(() => (said ? success?.({}) : fail?.({ errMsg: 'turned down' })), 5);
}

const pay = (order: string) => () => world.server.controls.pay(page.uid, order);

const requestMidasPayment = ({ prepayId, buyQuantity = 0, ...asked }: MidasPayment & Asked<unknown>) =>
  askForMoney(prepayId ? pay(prepayId) : () => world.server.controls.topUp(page.uid, buyQuantity), asked);

const RUNTIMES = {
  wechat: { requestMidasPayment },
  qq: { requestMidasPayment },
} satisfies Record<string, MiniGame & QuickGame>;

async function open(name: keyof typeof RUNTIMES, calls: MiniGame & QuickGame): Promise<GamePage> {
  page = await world.openPage(undefined, miniGame(name, { login: yes({ code: 'a player' }), ...calls }));
  await openTill(page);
  return page;
}

const eventually = (check: () => void): Promise<void> => vi.waitFor(check, { timeout: 10_000, interval: 10 });

const outcomes: readonly [string, Fate, PayFailCode, number][] = [
  ['is paid', { paid: 0, said: true }, None, DIAMONDS],
  ['is turned down', { said: false }, Cancel, 0],
  ['never gets an answer', {}, Elsewhere, 0],
  ['is paid, and the runtime never says so', { paid: 0 }, Elsewhere, DIAMONDS],
  ['is known to the server seconds after the runtime', { paid: 250, said: true }, None, DIAMONDS],
];

test.each(
  (Object.keys(RUNTIMES) as (keyof typeof RUNTIMES)[]).flatMap((name) =>
    outcomes.map(([what, ...rest]) => [name, what, ...rest] as const),
  ),
)('on %s a purchase that %s', async (name, _what, outcome, code, diamonds) => {
  fate = outcome;
  await open(name, RUNTIMES[name]);
  const before = page.amount(ResourceType.Diamond);
  expect(await buy(page, PACK)).toBe(code);
  // The next look, as boards and the store take one, brings what nobody has told the game.
  if (code === Elsewhere) await page.game.SDKManager.Pay.queryOrder();
  await eventually(() => expect(page.amount(ResourceType.Diamond) - before).toBe(diamonds));
});
