import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/ResourceDefine';
import { freshServer } from '../freshServer';
import { openTill } from '../openTill';
import { no, yes } from './answers';
import { miniGame } from './machines';

const world = freshServer(undefined, { trustChannels: true });

test('what players do for the game at QQ is paid once, and only when QQ has done it', async () => {
  const calls = {
    login: yes({ code: 'a player' }),
    addColorSign: no(1),
    saveAppToDesktop: yes({}),
    shareAppMessage: vi.fn(),
  };
  const page = await world.openPage(undefined, miniGame('qq', { calls }));
  await openTill(page);
  const { QqCollectionViewController, QqSignsViewController, QqShareViewController } = await import(
    '#social/qq/offers'
  );
  const [desktop, signs, share] = [
    new QqCollectionViewController(),
    new QqSignsViewController(),
    new QqShareViewController(),
  ];
  // No screen here: a window that closes has closed.
  for (const offer of [desktop, signs, share]) offer.hideView = (closed) => closed?.();
  vi.spyOn(page.game.PlatformManager.instance.platform ?? expect.fail('No platform'), 'getLaunchScene').mockReturnValue(
    '1023',
  );
  const diamonds = () => page.amount(ResourceType.Diamond);
  const before = diamonds();

  await signs.act();
  expect([signs.isDone, diamonds() - before]).toEqual([false, 0]);
  Object.assign(calls, { addColorSign: yes({}) });
  await signs.act();
  await vi.waitFor(() => expect([signs.isDone, diamonds() - before]).toEqual([true, 10]));
  await signs.act();

  await desktop.act();
  expect([desktop.isDone, diamonds() - before]).toEqual([true, 10]);
  for (let show = 0; show < 3; show++) desktop.checkGetAddReward();
  await vi.waitFor(() => expect(page.save.userData.playerData.getAddReward).toBe(true));
  desktop.checkGetAddReward();

  // Back at once: nobody shares so fast.
  await share.act();
  share.onAppEnterForeground();
  share.onAppEnterForeground();
  expect(share.isDone).toBe(false);
  for (let i = 0; i < 2; i++) await share.act();
  share.onAppEnterForeground();
  await vi.waitFor(() => expect(share.isDone).toBe(true));
  expect([calls.shareAppMessage.mock.calls.length, diamonds() - before]).toEqual([3, 20]);
});
