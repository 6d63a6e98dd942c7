import { expect, test, vi } from 'vitest';
import { ShareType } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { freshServer } from '../freshServer';
import { yes } from './answers';
import { miniGame } from './machines';

const world = freshServer(undefined, { trustChannels: true });

test('a player of WeChat comes in with its login, shares, goes away and comes back, and finds everything after a restart', async () => {
  const login = vi.fn(yes({ code: 'a player' }));
  const shareAppMessage = vi.fn();
  const restartMiniProgram = vi.fn();
  const app = miniGame('wechat', { login, shareAppMessage, restartMiniProgram });
  const page = await world.openPage(undefined, app);
  expect(login).toHaveBeenCalledTimes(1);

  const { platform } = page.game.PlatformManager.instance;
  platform?.share({ title: 'Look', imageUrl: '', query: 'act=1' }, ShareType.INVITE);
  expect(shareAppMessage).toHaveBeenCalledWith(expect.objectContaining({ title: 'Look', query: 'act=1' }));

  page.hide();
  page.show();
  page.save.userResData.addResource(ResourceType.Coin, 25);
  page.game.PlayerManager.forceSync();
  const { uid } = page;
  const coins = page.amount(ResourceType.Coin);

  platform?.restartGame();
  expect(restartMiniProgram).toHaveBeenCalledTimes(1);
  page.close();
  const after = await world.openPage(undefined, app);
  expect([after.uid, after.amount(ResourceType.Coin)]).toEqual([uid, coins]);
});
