/*
 * Drives three QQ offers through a mini game whose platform calls are scripted, and compares the
 * diamonds with the amount before the first action. The sign offer fails once and then succeeds,
 * the desktop offer waits for a suitable start scene, and the share offer needs more than one
 * quick return. The steps share one page and one running total, so their order matters.
 */
import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { LaunchOptions } from '#platform/LaunchOptions';
import { eventually } from '#server/testing/eventually';
import { freshServer } from '../freshServer';
import { preparePurchases } from '../preparePurchases';
import { no, yes } from './answers';
import { miniGame } from './machines';

const world = freshServer(undefined, { trustChannels: true });

test('grants each reward for actions in QQ once, and only after the action succeeded', async () => {
  const shows: { tell: (options: LaunchOptions) => void } = { tell: () => {} };
  const calls = {
    // Keeps the listener that the game registers, so that the test can later report a return to
    // the game with a scene of its choice.
    onShow: (tell: (options: LaunchOptions) => void) => void Object.assign(shows, { tell }),
    login: yes({ code: 'a player' }),
    addColorSign: no(1),
    saveAppToDesktop: yes({}),
    shareAppMessage: vi.fn(),
  };
  const page = await world.openPage(undefined, miniGame('qq', { calls }));
  await preparePurchases(page);
  const { QqCollectionViewController, QqSignsViewController, QqShareViewController } = await import(
    '#social/qq/offers'
  );
  const [desktop, signs, share] = [
    new QqCollectionViewController(),
    new QqSignsViewController(),
    new QqShareViewController(),
  ];
  // Closes windows at once, because there is no screen.
  for (const offer of [desktop, signs, share]) offer.hideView = (closed) => closed?.();
  page.controllers.set('QqCollectionViewController', desktop);
  const diamonds = () => page.amount(ResourceType.Diamond);
  const before = diamonds();

  await signs.act();
  expect([signs.isDone, diamonds() - before]).toEqual([false, 0]);
  // `calls` is the object that the runtime was given, so replacing its member lets the next
  // attempt succeed.
  Object.assign(calls, { addColorSign: yes({}) });
  await signs.act();
  await eventually(() => expect([signs.isDone, diamonds() - before]).toEqual([true, 10]));
  await signs.act();

  await desktop.act();
  // Still 10: neither the repeated sign nor saving the icon has added diamonds.
  expect([desktop.isDone, diamonds() - before]).toEqual([true, 10]);
  // QQ reports scene 1023 if the player opens the game from the desktop icon. Only this scene may count.
  desktop.checkGetAddReward();
  for (const scene of [1001, 1023, 1023]) shows.tell({ scene });
  await eventually(() => expect(page.save.userData.playerData.getAddReward).toBe(true));
  shows.tell({ scene: 1023 });

  // The player returns at once, which is too fast for a real share.
  await share.act();
  share.onAppEnterForeground();
  share.onAppEnterForeground();
  expect(share.isDone).toBe(false);
  for (let i = 0; i < 2; i++) await share.act();
  share.onAppEnterForeground();
  await eventually(() => expect(share.isDone).toBe(true));
  // One share and then two more make 3 calls. The 20 diamonds are 10 for the sign and 10 for the
  // share.
  expect([calls.shareAppMessage.mock.calls.length, diamonds() - before]).toEqual([3, 20]);
});
