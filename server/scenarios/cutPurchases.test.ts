import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid, EnPayPointType } from '#schema/pb';
import { eventually } from '../testing/eventually';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { openTill } from './openTill';

/* The line goes at each moment of a purchase. Whoever pays pays once, and has his goods without another touch. */

const game = freshServer();
const PACK = { point: EnPayPointType.POINT_GIFT, id: '180018', price: 6, name: '' };
const DIAMONDS = 80;
const PRICE = 600;

const MOMENTS = [
  EnMid.MID_NC_IAP_BUY,
  EnMid.MID_NC_PLAY_PAY,
  EnMid.MID_NC_IAP_SEARCH_BILL_ORDER,
  EnMid.MID_NC_IAP_FINISH_BUY,
];

const pause = (milliseconds: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** The next message of this kind does not reach the server, or the answer to it does not come back. */
function cutAt({ game: { NetworkManager }, uid }: GamePage, mid: EnMid, isHeard: boolean): void {
  const { controls, faults } = game.server;
  if (isHeard) {
    const answer = faults.sendAnswer.bind(faults);
    const spy = vi.spyOn(faults, 'sendAnswer').mockImplementation((each, send) => {
      if (each !== mid) return answer(each, send);
      spy.mockRestore();
      controls.cut(uid);
    });
    return;
  }
  const room = NetworkManager.session.room ?? expect.fail('no room');
  const send = room.send.bind(room);
  const spy = vi.spyOn(room, 'send').mockImplementation((request) => {
    if (request.cmd !== mid) return send(request);
    spy.mockRestore();
    controls.cut(uid);
    return Promise.reject(new Error('the line has gone'));
  });
}

/** What somebody does when he is asked whether to try again; whoever says no taps on the price again. */
const PLAYERS = {
  'tries again': async () => true,
  'taps until he sees his goods': async () => false,
  'thinks until a list has come, and tries again': async ({ game: { SDKManager } }: GamePage) => {
    let hasCome = false;
    while (!hasCome) {
      await SDKManager.Pay.queryOrder(false, undefined, () => {
        hasCome = true;
      });
      await pause(20);
    }
    return true;
  },
} as const;

const cases = Object.keys(PLAYERS).flatMap((player) =>
  [0, 10 * PRICE].flatMap((balance) =>
    MOMENTS.filter((mid) => !balance || mid !== EnMid.MID_NC_PLAY_PAY).flatMap((mid) =>
      [true, false].map((isHeard) => ({ player: player as keyof typeof PLAYERS, balance, isHeard, mid: EnMid[mid] })),
    ),
  ),
);

test.each(cases)(
  '$player, has $balance fen, and $mid is heard: $isHeard',
  async ({ player, balance, mid, isHeard }) => {
    const page = await game.openPage();
    const { boxes } = await openTill(page);
    const { buy } = await import('#common/pay/buy');
    page.controllers.set('CommonViewController', {
      showTip: (_text: string, again: () => void, no: () => void) =>
        void PLAYERS[player](page).then((isAgain) => (isAgain ? again() : no())),
    });
    game.server.controls.topUp(page.uid, balance);
    const before = page.amount(ResourceType.Diamond);
    const account = () => game.server.accounts.find(page.uid) ?? expect.fail('no account');

    // What a phone needs, so that a tap can meet an answer on its way.
    game.server.controls.delayAnswers(80);
    cutAt(page, EnMid[mid as keyof typeof EnMid], isHeard);
    do {
      const isPaid = await buy(PACK);
      // Most people wait for what they have paid.
      if (isPaid && player !== 'taps until he sees his goods') break;
    } while (!boxes.length);
    await eventually(() => {
      const paid = account().orders.filter(({ state }) => state !== 'open');
      expect([paid.map(({ state }) => state), boxes]).toEqual([['finished'], [[DIAMONDS]]]);
    });
    expect([page.amount(ResourceType.Diamond), account().credit.fen]).toEqual([
      before + DIAMONDS,
      balance && balance - PRICE,
    ]);
  },
);

test('whoever buys again what he has just got pays again, though its order could not be closed yet', async () => {
  const page = await game.openPage();
  const { boxes } = await openTill(page);
  const { buy } = await import('#common/pay/buy');
  cutAt(page, EnMid.MID_NC_IAP_FINISH_BUY, false);
  await buy(PACK);
  await eventually(() => expect(boxes).toHaveLength(1));
  await buy(PACK);
  await eventually(() => {
    const { orders } = game.server.accounts.find(page.uid) ?? expect.fail('no account');
    expect([orders.map(({ state }) => state), boxes]).toEqual([
      ['finished', 'finished'],
      [[DIAMONDS], [DIAMONDS]],
    ]);
  });
});

test.each([1, 2, 5])(
  'goods come by themselves also after the server has refused to close an order, %i times',
  async (times) => {
    const page = await game.openPage();
    const { boxes } = await openTill(page);
    const { buy } = await import('#common/pay/buy');
    const { controls } = game.server;
    controls.delayAnswers(80);
    for (let time = 0; time < times; time++) {
      controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_IAP_FINISH_BUY);
    }
    await buy(PACK);
    await eventually(() => expect(boxes).toHaveLength(1));
    await buy(PACK);
    // Somebody plays on, and his save is on its way.
    page.save.userResData.addResource(ResourceType.Coin, 5);
    page.game.PlayerManager.sync();
    await eventually(() => expect(boxes).toHaveLength(2));
    expect(game.server.accounts.find(page.uid)?.orders).toHaveLength(2);
  },
);

test('who has paid from his balance without hearing of it, and does not try again, has his goods all the same', async () => {
  const page = await game.openPage();
  const { boxes } = await openTill(page);
  const { buy } = await import('#common/pay/buy');
  page.controllers.set('CommonViewController', {
    showTip: (_text: string, _again: () => void, no: () => void) => no(),
  });
  game.server.controls.topUp(page.uid, PRICE);
  cutAt(page, EnMid.MID_NC_IAP_BUY, true);
  expect(await buy(PACK)).toBe(false);
  await eventually(() => expect(boxes).toEqual([[DIAMONDS]]));
});
