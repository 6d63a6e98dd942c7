import { expect, test, vi } from 'vitest';
import type { CardController } from '#cards/CardController';
import type { CardGiveController } from '#cards/give/CardGiveController';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnMid } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';

/* Cards that travel as links: whoever opens them, and whatever gets lost on the way, there are never more or fewer. */

const CARD = '1300101';
const game = freshServer();

interface Player {
  readonly page: GamePage;
  readonly cards: CardController;
  readonly gifts: CardGiveController;
  /** What the player was told. */
  readonly toasts: string[];
  /** The last link that was copied. */
  link: string;
}

/** Somebody in a browser of his own. */
async function open(copies: number, browser = new MemoryStore()): Promise<Player> {
  const page = await game.openPage(browser);
  await import('#cards/UserCardDataModel');
  const { CardController } = await import('#cards/CardController');
  const { CardGiveController } = await import('#cards/give/CardGiveController');
  const { TipsManager } = await import('#framework/views/TipsManager');
  const player = { page, cards: new CardController(), gifts: new CardGiveController(), toasts: [], link: '' } as Player;
  page.controllers.set('CardController', player.cards);
  page.controllers.set('CardGiveController', player.gifts);
  vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({
    show: (text: string) => void player.toasts.push(text),
  } as never);
  const web = page.game.device.page ?? expect.fail('no page');
  page.game.device.page = {
    ...web,
    address: 'https://kiosk.example/',
    copy: async (text) => {
      player.link = text;
    },
  };
  if (copies) {
    page.save.userData.playerData.level = 18;
    const card = cardOf(player);
    card.addCount(copies);
    player.cards.getGroupData(card.groupId)?.setUnlock();
    await saved(player);
  }
  return player;
}

const cardOf = ({ cards }: Player) => cards.getCardData(CARD) ?? expect.fail('no card');
const counts = (...players: readonly Player[]) => players.map((player) => cardOf(player).count);
const account = ({ page }: Player) => game.server.accounts.find(page.uid) ?? expect.fail('no account');

/** The server has everything that was played until now. */
async function saved(player: Player): Promise<void> {
  player.page.game.PlayerManager.forceSync();
  const { version } = player.page.save.userData;
  await eventually(() => expect(account(player).save.version).toBeGreaterThanOrEqual(version));
}

/** Gives a card and shares its link; on a bad line the server hears of the giver's new save later. */
async function give(player: Player, isLineBad = false): Promise<string> {
  if (isLineBad) vi.spyOn(player.page.game.PlayerManager, 'sync').mockReturnValueOnce(undefined as never);
  const gift = await player.gifts.giveCards(CARD, 0);
  if (!gift.success) return expect.fail(player.toasts.join());
  player.gifts.shareJigsaw(gift.recordId, cardOf(player));
  if (!isLineBad) await saved(player);
  await eventually(() => expect(player.link).toContain(gift.recordId));
  return player.link;
}

/** The game was opened by this link; a reload brings it again until it has been dealt with. */
function follow({ page, gifts }: Player, link: string): Promise<void> {
  const web = page.game.device.page ?? expect.fail('no page');
  const query = Object.fromEntries(new URL(link).searchParams);
  const forgetQuery = (names: readonly string[]) => {
    for (const name of names) delete query[name];
  };
  page.game.device.page = { ...web, query, removeQuery: forgetQuery };
  return gifts.onReceiveCards(false);
}

test('a link is worth one card, for whoever is first; the giver and late ones get none', async () => {
  const giver = await open(3);
  const link = await give(giver);
  const [friend, other] = [await open(1), await open(1)];
  await follow(giver, link);
  expect([giver.toasts, counts(giver)]).toEqual([['share_link_copied', 'gift_own_waits'], [2]]);

  await Promise.all([follow(friend, link), follow(other, link)]);
  expect(counts(friend, other).sort()).toEqual([1, 2]);
  expect([...friend.toasts, ...other.toasts]).toEqual(['UI_CARD_SLOW_BIG']);

  const happy = counts(friend)[0] === 2 ? friend : other;
  await follow(happy, link);
  expect([counts(giver), counts(happy), happy.toasts]).toEqual([[2], [2], ['gift_is_yours']]);
  await saved(happy);
  await follow(giver, link);
  expect(giver.toasts.at(-1)).toBe('gift_own_taken');
});

test('a card that comes too early waits through reloads until its player has the level; one of a deleted friend says so', async () => {
  const giver = await open(3);
  const [early, late] = [await give(giver), await give(giver)];
  const browser = new MemoryStore();
  const newcomer = await open(0, browser);
  await follow(newcomer, early);
  expect([newcomer.toasts, newcomer.gifts.dueGifts]).toEqual([['UI_JIGSAW_GOTO_UPLEVEL'], []]);
  await saved(newcomer);
  newcomer.page.close();
  const again = await open(1, browser);
  await again.gifts.openDueGifts();
  await again.gifts.openDueGifts();
  expect([again.toasts, counts(again)]).toEqual([[], [2]]);
  await game.server.controls.deleteAccount(giver.page.uid);
  await follow(again, late);
  expect(again.toasts).toEqual(['gift_giver_gone']);
});

test('a claim whose answer gets lost keeps its link, and the card comes with the next try', async () => {
  const giver = await open(2);
  const link = await give(giver);
  const friend = await open(1);
  game.server.controls.loseNextAnswer(EnMid.MID_NC_RECEIVE_CARD);
  await follow(friend, link);
  expect([friend.toasts, counts(friend)]).toEqual([['UI_wlyc'], [1]]);
  const both = [friend.gifts.onReceiveCards(false), friend.gifts.onReceiveCards(false)];
  await Promise.all(both);
  await friend.gifts.onReceiveCards(false);
  expect([friend.toasts, counts(giver, friend)]).toEqual([['UI_wlyc'], [1, 2]]);
});

test('a card whose giver has a bad line is on its way, and comes by itself', async () => {
  const giver = await open(2);
  const friend = await open(1);
  await follow(friend, await give(giver, true));
  await friend.gifts.openDueGifts();
  expect([friend.toasts, counts(friend)]).toEqual([['gift_on_its_way'], [1]]);
  await saved(giver);
  // It is not asked for all the time.
  const { TickManager } = await import('#framework/TickManager');
  TickManager.syncTimestamp(TickManager.timestamp + 60);
  await friend.gifts.openDueGifts();
  expect([friend.toasts, counts(giver, friend)]).toEqual([['gift_on_its_way'], [1, 2]]);
});

test('a gift whose answer gets lost leaves the card where it was, and the player is told', async () => {
  const giver = await open(2);
  game.server.controls.loseNextAnswer(EnMid.MID_NC_GIVE_CARD);
  expect(await giver.gifts.giveCards(CARD, 0)).toEqual({ success: false });
  expect([giver.toasts, counts(giver), giver.cards.userCardData?.shareNumber]).toEqual([['UI_wlyc'], [2], 0]);
  await saved(giver);
  await give(giver);
  expect(counts(giver)).toEqual([1]);
});
