/*
 * Gives a jigsaw piece from one player to another through a shared link, with several pages on one
 * server. `open` makes a player with a separate login code and store, and returns what a test
 * needs to share a link, follow it and read the messages shown. A piece can be given once the
 * giver's save has reached the server, so `open` waits for that. The test then follows one link as
 * the giver, as a friend and as a latecomer, and compares messages and piece counts.
 */
import { expect, test, vi } from 'vitest';
import type { JigsawController } from '#events/jigsaw/JigsawController';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import type { LaunchOptions } from '#platform/LaunchOptions';
import { EnMid } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { openEvents } from '#tools/openEvents';
import { freshServer } from '../freshServer';
import type { GamePage } from '../GamePage';
import { preparePurchases } from '../preparePurchases';
import { yes } from './answers';
import { miniGame } from './machines';

/* Players give each other jigsaw pieces through WeChat. */

const world = freshServer((server) => server.controls.setEvents([...(openEvents('21') ?? [])]), {
  trustChannels: true,
});
const PIECE = 4;

interface Friend {
  readonly page: GamePage;
  readonly jigsaw: JigsawController;
  readonly toasts: string[];
  /** Query of the last link that the game has shared. */
  readonly shared: { query: string };
  /** Opens the game through a link. */
  follow(query: string): Promise<void>;
}

async function open(code: string, pieces = 0): Promise<Friend> {
  // Changed in place by `shareAppMessage`, because the returned `Friend` holds this same object.
  const shared = { query: '' };
  // Kept so that `follow` can play the player's return to the game through a link.
  const showListeners: ((options: LaunchOptions) => void)[] = [];
  const calls = {
    login: yes({ code }),
    onShow: (listener: (options: LaunchOptions) => void) => void showListeners.push(listener),
    shareAppMessage: ({ query }: { query?: string }) => void Object.assign(shared, { query }),
  };
  const page = await world.openPage(new MemoryStore(), miniGame('wechat', { calls }));
  await preparePurchases(page);
  const { ActivityManager } = await import('#activity/ActivityManager');
  const { JigsawController } = await import('#events/jigsaw/JigsawController');
  const { AppRouter } = await import('#social/launch/AppRouter');
  const { TipsManager } = await import('#framework/views/TipsManager');
  const toasts: string[] = [];
  // Replaces the getter, so that messages land in `toasts` instead of on a screen.
  vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({ show: (text: string) => toasts.push(text) } as never);
  const instance = page.game.Entry.instance ?? expect.fail('The game has not started.');
  // The game gets the server's events, with their ids turned into strings.
  ActivityManager.data = world.server.world.events.map((event) => ({ ...event, activityId: String(event.activityId) }));
  instance.addManager(ActivityManager);
  page.save.userData.playerData.level = 12;
  const jigsaw = instance.addController(JigsawController);
  page.controllers.set('JigsawController', jigsaw);
  // Takes the received piece at once, because the window for it needs a screen.
  const showReceived = (_: number, recordId: string) => jigsaw.gifts.receive(recordId);
  page.controllers.set('GiveJigsawViewController', { showReceived });
  AppRouter.warmUp();
  jigsaw.gameStart();
  jigsaw.addJigsawRes(PIECE, pieces);
  page.game.PlayerManager.forceSync();
  // Read after `forceSync`. The server must have this version or a later one, or it might not know
  // the pieces added above when the player gives one away.
  const { version } = page.save.userData;
  await eventually(() => expect(world.server.accounts.find(page.uid)?.save.version).toBeGreaterThanOrEqual(version));
  const openLinks = vi.spyOn(jigsaw.gifts, 'openLinks');
  const follow = async (query: string) => {
    // Forgets earlier links, so that `results[0]` below belongs to this one.
    openLinks.mockClear();
    // Passes the query as an object, as in the launch options: `else=1` becomes `{ else: '1' }`.
    for (const listener of showListeners) listener({ query: Object.fromEntries(new URLSearchParams(query)) });
    // Waits until the game handles the link. Does not wait for a message on the screen, because some links show none.
    await eventually(() => expect(openLinks).toHaveBeenCalled());
    // Waits for the handling itself, so that messages and counts are final when `follow` returns.
    await openLinks.mock.results[0]?.value;
  };
  return { page, jigsaw, toasts, shared, follow };
}

const counts = (...friends: readonly Friend[]) => friends.map(({ jigsaw }) => jigsaw.countOf(PIECE));

test('moves a spare piece to one friend, even if responses are lost', async () => {
  const giver = await open('giver', 3);
  const { server } = world;
  server.controls.loseNextResponse(EnMid.MID_NC_GIVE_JIGSAW);
  // Returns the record although the response was lost. If there is none, the test fails with the
  // messages that the player saw.
  const recordId = (await giver.jigsaw.gifts.give(PIECE)) ?? expect.fail(giver.toasts.join());
  giver.jigsaw.gifts.share(PIECE, recordId);
  const link = giver.shared.query;
  await giver.follow(link);
  // The giver's own link shows no message and returns no piece: 3 − 1 = 2.
  expect([giver.toasts, counts(giver)]).toEqual([[], [2]]);

  const friend = await open('friend');
  server.controls.loseNextResponse(EnMid.MID_NC_RECEIVE_JIGSAW);
  // WeChat repeats the last link when the player returns without one. The game must not answer that again.
  for (const query of [link, link, link, 'else=1', link]) await friend.follow(query);
  // Five links lead to just two messages, because the repeated ones are ignored until `else=1`
  // comes between. The friend still has one piece, and 2 + 1 makes the original 3.
  expect([friend.toasts, counts(giver, friend)]).toEqual([
    ['tishi_collect', 'gift_is_yours'],
    [2, 1],
  ]);

  const late = await open('late');
  await late.follow(link);
  // The piece is gone, so another player gets a message and no piece.
  expect([late.toasts, counts(late)]).toEqual([['UI_JIGSAW_SLOW_BIG'], [0]]);
});
