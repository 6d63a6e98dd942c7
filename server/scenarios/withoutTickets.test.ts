/*
 * Checks which account and coins a player gets back after a page ends, depending on whether the
 * session survived and whether a platform login identifies the player. The tests first use earn()
 * to put a save on the server, then end the page or restart the server, and compare the uid of the
 * next page.
 */
import { expect, test } from 'vitest';
import { GetType } from '#data/enums/GetType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { eventually } from '../testing/eventually';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { yes } from './runtimes/answers';
import { miniGame } from './runtimes/machines';

/* A server that does not know login tickets. A guest can then return only to an open session. */

const { Coin } = ResourceType;
const game = freshServer(undefined, { ignoresTickets: true, trustChannels: true });

/** Earns coins. Returns their number when the server has the save. */
async function earn(page: GamePage): Promise<number> {
  page.save.userData.resData.addResource(Coin, 25, GetType.Task);
  page.game.PlayerManager.forceSync();
  // The coins count as stored once the server's save has the same version as the page's. Until the
  // account is found, the comparison fails and is retried.
  const { version } = page.save.userData;
  await eventually(() => expect(game.server.accounts.find(page.uid)?.save.version).toBe(version));
  return page.amount(Coin);
}

test.each([
  ['a reload', (page: GamePage) => page.close()],
  [
    'a connection loss that the server has not detected',
    (page: GamePage) => {
      game.server.controls.cutConnection(page.uid, true);
      page.crash();
    },
  ],
])('returns a guest to the open session after %s', async (_what, end) => {
  const page = await game.openPage();
  const coins = await earn(page);
  end(page);
  const back = await game.openPage();
  expect([back.uid, back.amount(Coin)]).toEqual([page.uid, coins]);
});

test('restores offline progress after a platform login if the session has ended', async () => {
  // Builds a new machine for each page. Both log in with the same code, which ties them to one
  // player.
  const wechat = () => miniGame('wechat', { calls: { login: yes({ code: 'a player' }) }, settings: { appId: 'app' } });
  const page = await game.openPage(undefined, wechat());
  const coins = await earn(page);
  await game.server.restart();
  // Earned after the restart and not awaited on the server. If earn() returned 25, the next page
  // must show 30.
  page.save.userData.resData.addResource(Coin, 5, GetType.Task);
  page.close();
  const back = await game.openPage(undefined, wechat());
  expect([back.uid, back.amount(Coin)]).toEqual([page.uid, coins + 5]);
});

test('starts a new account for a guest whose session has ended', async () => {
  const page = await game.openPage();
  await earn(page);
  page.close();
  await game.server.restart();
  const next = await game.openPage();
  expect(next.uid).not.toBe(page.uid);
});
