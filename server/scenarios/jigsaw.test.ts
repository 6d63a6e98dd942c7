/*
 * Lets players give, share and open links to jigsaw pieces while an event runs, and checks the
 * counts and the messages on each side. The event is set up on the server, and views and sharing
 * are replaced so that opening a link leads straight to the controller. Every player starts with a
 * chosen number of pieces that is uploaded first. The tests then race two players for a link, lose
 * responses and cut connections, and let the event end.
 */
import { expect, test, vi } from 'vitest';
import type { JigsawController } from '#events/jigsaw/JigsawController';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import type { openedLinks } from '#platform/openedLinks';
import { EnActivityType, EnMid } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { eventRun } from '../testing/eventRun';
import { cutAfterGrant } from './cutAfterGrant';
import { freshServer, tables } from './freshServer';
import type { GamePage } from './GamePage';
import { playEvents } from './playEvents';

/*
 * Jigsaw pieces that players give each other through links. The number of pieces must stay the same, and each player
 * must see the right message.
 */

const POINT = 4;
const DAY = 86_400;
const event = eventRun('77', EnActivityType.ACTIVITY_TYPE_JIGSAW, 2);

const game = freshServer(
  ({ controls, world }) => {
    // The event began 100 seconds ago, so it is already running when the first page opens. It
    // lasts two days and stays visible for one more.
    const startTime = world.clock.now() - 100;
    const endTime = startTime + 2 * DAY;
    controls.setEvents([{ ...event, startTime, startShowTime: startTime, endTime, endShowTime: endTime + DAY }]);
  },
  { random: () => 0 },
);

interface Player {
  readonly page: GamePage;
  readonly jigsaw: JigsawController;
  readonly toasts: string[];
  readonly openedLinks: typeof openedLinks;
}

/**
 * Opens the game as a new player in a new browser who owns `pieces` pieces of the kind POINT.
 */
async function open(pieces: number): Promise<Player> {
  const page = await game.openPage(new MemoryStore());
  page.game.ClientConfigManager.override(tables);
  const { JigsawController } = await import('#events/jigsaw/JigsawController');
  const { TipsManager } = await import('#framework/views/TipsManager');
  const { openedLinks } = await import('#platform/openedLinks');
  const { make } = await import('#schema/codec');
  const { JigsawBlockSchema } = await import('#schema/pb');
  const toasts: string[] = [];
  vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({ show: (text: string) => toasts.push(text) } as never);
  const jigsaw = (await playEvents(page, game.server)).addController(JigsawController);
  page.controllers.set('JigsawController', jigsaw);
  const { platform } = page.game.PlatformManager.instance;
  // Sharing succeeds at once without reaching a platform.
  if (platform) vi.spyOn(platform, 'share').mockResolvedValue(true);
  // Stands in for the view that shows a gift: it receives the piece immediately, without a button
  // to press.
  page.controllers.set('GiveJigsawViewController', {
    showReceived: (_: number, id: string) => jigsaw.gifts.receive(id),
  });
  jigsaw.gameStart();
  // Comes after gameStart() and replaces all blocks, so the player owns exactly the given number.
  Object.assign(jigsaw.record ?? {}, { blocks: [make(JigsawBlockSchema, { point: POINT, value: pieces })] });
  const player = { page, jigsaw, toasts, openedLinks };
  await waitForUpload(player);
  return player;
}

async function waitForUpload({ page }: Player): Promise<void> {
  page.game.PlayerManager.forceSync();
  const { version } = page.save.userData;
  // Looks the account up anew on each attempt. Until it exists, the value is undefined and the
  // expectation fails, which makes eventually() try again.
  const stored = () => game.server.accounts.find(page.uid)?.save.version;
  await eventually(() => expect(stored()).toBeGreaterThanOrEqual(version));
}

/** Gives away a piece, and shares its link. */
async function give(player: Player): Promise<string> {
  const { gifts } = player.jigsaw;
  // A refused gift has no id; the test then fails with the messages that the player saw.
  const recordId = (await gifts.give(POINT)) ?? expect.fail(player.toasts.join());
  await gifts.share(POINT, recordId);
  // The server must have the giver's reduced count before someone opens the link.
  await waitForUpload(player);
  return recordId;
}

/**
 * Adds the parameters directly instead of taking them from a link, and lets the game process them.
 */
function follow({ jigsaw, openedLinks }: Player, recordId: string): Promise<void> {
  openedLinks.add({ recordId, point: String(POINT), activity: 'jigsaw' });
  return jigsaw.gifts.openLinks();
}
/**
 * A player without a block of this kind has 0 pieces.
 */
const counts = (...players: readonly Player[]) =>
  players.map(({ jigsaw }) => jigsaw.record?.blocks.find(({ point }) => point === POINT)?.value ?? 0);

test('gives a piece to the first player who opens its link, and refuses gifts after the event', async () => {
  const [giver, friend, other] = [await open(4), await open(0), await open(0)];
  const link = await give(giver);
  await Promise.all([follow(friend, link), follow(other, link)]);
  // The giver keeps 3 of 4 pieces, and one of the two others has the fourth. Who wins is open,
  // hence the sorting.
  expect(counts(giver, friend, other).sort()).toEqual([0, 1, 3]);
  const [happy, late] = counts(friend)[0] ? [friend, other] : [other, friend];
  await waitForUpload(happy);
  // Everybody opens the used link again: no count may change, and the giver sees no message at
  // all.
  for (const player of [giver, happy, late]) await follow(player, link);
  expect([giver.toasts, happy.toasts]).toEqual([[], ['tishi_collect', 'gift_is_yours']]);
  // A set, because the slower player can see the same message more than once.
  expect(new Set(late.toasts)).toEqual(new Set(['UI_JIGSAW_SLOW_BIG']));

  const second = await give(giver);
  game.server.controls.loseNextResponse(EnMid.MID_NC_RECEIVE_JIGSAW);
  // The first attempt loses its response and still brings the piece; the second one just says that
  // the player has it.
  for (let i = 0; i < 2; i++) await follow(late, second);
  expect(late.toasts.slice(-2)).toEqual(['tishi_collect', 'gift_is_yours']);
  // Two gifts have spread the 4 pieces as 2 + 1 + 1.
  await eventually(() => expect(counts(giver, happy, late)).toEqual([2, 1, 1]));

  // Moves the clock past the end of the event. Giving is now refused, and the giver keeps both
  // remaining pieces.
  game.server.controls.forwardClock(2 * DAY);
  expect([await giver.jigsaw.gifts.give(POINT), giver.toasts, counts(giver)]).toEqual([
    undefined,
    ['activity_offline'],
    [2],
  ]);
});

test('creates another link for the next piece, even if the response was lost', async () => {
  const giver = await open(4);
  const first = await give(giver);
  game.server.controls.loseNextResponse(EnMid.MID_NC_GIVE_JIGSAW);
  // The second gift has an id of its own, and two gifts have cost two pieces: 4 - 2 = 2.
  expect([await give(giver), counts(giver)]).toEqual([expect.not.stringMatching(first), [2]]);
});

test('moves a piece once if the connection is lost before the response', async () => {
  const [giver, friend] = [await open(4), await open(0)];
  await cutAfterGrant(game.server, giver.page, EnMid.MID_NC_GIVE_JIGSAW, () => giver.jigsaw.gifts.give(POINT));
  expect(counts(giver)).toEqual([3]);
  // The id is read from the server's account, which has recorded the gift although the giver's
  // connection was cut.
  const [gift] = game.server.accounts.find(giver.page.uid)?.jigsawGifts ?? [];
  const link = gift?.recordId ?? expect.fail('no gift');
  await cutAfterGrant(game.server, friend.page, EnMid.MID_NC_RECEIVE_JIGSAW, () => follow(friend, link));
  // Opening the link once more after the cut must not add a second piece: the sum stays 3 + 1 = 4.
  await follow(friend, link);
  await waitForUpload(friend);
  expect(counts(giver, friend)).toEqual([3, 1]);
});
