/*
 * Checks that opened links survive restarts of the game and reach the right player. Each call of
 * `start` stands for a new run: the modules are loaded afresh and lose their memory, while the
 * shared `store` keeps what was saved. Calling `start` again without `logIn` therefore imitates a
 * game that ended early.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { MemoryStore } from '#hosts/headless/HeadlessHost';

/**
 * `recordId` identifies the link, so two cards with the same one count as the same link.
 * `inviteUid` is dropped at login.
 */
const card = (recordId: string) => ({ recordId, activity: 'card', cardId: '1', inviteUid: '7' });
const store = new MemoryStore();

/** Starts the game. The links in `opened` are opened before its storage is connected. */
async function start(...opened: readonly Readonly<Record<string, string>>[]) {
  // Everything after this must be imported dynamically. The `connectPorts` imported at the top
  // belongs to the old modules, and the new `openedLinks` would not see its store.
  vi.resetModules();
  const { openedLinks } = await import('./openedLinks');
  for (const link of opened) openedLinks.add(link);
  const { connectPorts } = await import('#framework/host/ports');
  connectPorts({ store });
  openedLinks.connect();
  const logIn = async (uid: string) => {
    const { storedAccount } = await import('#net/StoredAccount');
    storedAccount.write({ uid, token: 't', userType: 0 });
    openedLinks.setPlayer(uid);
  };
  const gifts = () => openedLinks.gifts('card').map(({ query }) => query.recordId);
  return { openedLinks, logIn, gifts };
}

beforeEach(() => {
  resetPorts();
  connectPorts({ store });
  store.clear();
});

it('keeps all links until they are handled, even if the game ends before the login', async () => {
  await start(card('1'), {});
  await start({}, card('2'));
  const game = await start({}, { act: 'coupons', scene: '1' });
  // `scene` is not a stored name and disappears. In the merged query, the values of card 2 replace
  // those of card 1.
  expect([game.gifts(), game.openedLinks.query]).toEqual([['1', '2'], { ...card('2'), act: 'coupons' }]);
  await game.logIn('a');
  game.openedLinks.removeGift('1');
  game.openedLinks.remove(['act']);
  // No login is needed here: the stored account makes "a" the last player, whose links are visible
  // at once.
  const next = await start();
  expect([next.gifts(), next.openedLinks.query.act]).toEqual([['2'], undefined]);
});

it('removes what only the login needs after the login, also from later links', async () => {
  const game = await start(card('1'));
  expect(game.openedLinks.query.inviteUid).toBe('7');
  await game.logIn('a');
  game.openedLinks.add(card('2'));
  expect([game.gifts(), game.openedLinks.query.inviteUid]).toEqual([['1', '2'], undefined]);
});

it('shows a link only to the player who has opened it', async () => {
  const first = await start(card('1'));
  await first.logIn('a');
  first.openedLinks.add(card('2'));
  // The next player of this phone opens a link, too.
  const second = await start(card('3'));
  // Until this login, card 3 is stored under "a". It moves to "b" because this run still holds it
  // as unassigned.
  await second.logIn('b');
  expect(second.gifts()).toEqual(['3']);
  // The game ends before the login.
  await start(card('4'));
  // This run has no unassigned links, so card 4 stays with "b", the last player when it was
  // opened.
  const third = await start();
  await third.logIn('a');
  expect(third.gifts()).toEqual(['1', '2']);
  const last = await start();
  await last.logIn('b');
  expect(last.gifts()).toEqual(['3', '4']);
});

it('gives a coupon link to the player who logs in, not also to the last player of this device', async () => {
  await (await start()).logIn('a');
  const other = await start({ act: 'coupons', inviteUid: '7' });
  await other.logIn('b');
  expect(other.openedLinks.query).toEqual({ act: 'coupons' });
  const first = await start();
  await first.logIn('a');
  expect(first.openedLinks.query).toEqual({});
});

it('forgets that a gift was postponed when its link is opened again', async () => {
  const { openedLinks } = await start(card('1'));
  const isPostponed = () => openedLinks.gifts('card').map((link) => link.isPostponed ?? false);
  openedLinks.postponeGift('1');
  expect(isPostponed()).toEqual([true]);
  // Adding a link with a known id replaces the stored entry, and `isPostponed` goes with it.
  openedLinks.add(card('1'));
  expect(isPostponed()).toEqual([false]);
});
