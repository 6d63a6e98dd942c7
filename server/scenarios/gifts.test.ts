/*
 * Opens several players' games against one server and lets them give, share and open card links.
 * Each player's messages and copied link are recorded, so that a test can check both the number of
 * cards and what the player was told. Saves are uploaded at the points where the server must know
 * them before the next step. Reusing a browser's store stands for the same player coming back.
 */
import { expect, test, vi } from 'vitest';
import type { CardController } from '#cards/CardController';
import type { CardGiveController } from '#cards/give/CardGiveController';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import type { openedLinks } from '#platform/openedLinks';
import { EnMid } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';

/* Cards that players give each other through links. The number of cards must stay the same, whatever fails. */

const CARD = '1300101';
const game = freshServer();

/**
 * One open page with the objects that belong to it. Opening the game again in the same browser
 * makes a new Player, and the old one should not be used any more.
 */
interface Player {
  readonly page: GamePage;
  readonly cards: CardController;
  readonly gifts: CardGiveController;
  readonly openedLinks: typeof openedLinks;
  /** Text keys of the short messages that the player has seen. */
  readonly toasts: string[];
  /** The link that the player copied last. */
  link: string;
}

/** Opens the game, by default in a new browser as a new player. Adds `copies` of the card to the save. */
async function open(copies: number, browser = new MemoryStore()): Promise<Player> {
  const page = await game.openPage(browser);
  // Imported for its effect alone. The game's modules load here, after the page has opened; the
  // imports at the top bring in their types.
  await import('#cards/UserCardDataModel');
  const { CardController } = await import('#cards/CardController');
  const { CardGiveController } = await import('#cards/give/CardGiveController');
  const { ChangeListViewController } = await import('#cards/give/ChangeListViewController');
  const { TipsManager } = await import('#framework/views/TipsManager');
  const { openedLinks } = await import('#platform/openedLinks');
  const [cards, gifts] = [new CardController(), new CardGiveController()];
  const player: Player = { page, cards, gifts, openedLinks, toasts: [], link: '' };
  page.controllers.set('CardController', player.cards);
  page.controllers.set('CardGiveController', player.gifts);
  page.controllers.set('ChangeListViewController', new ChangeListViewController());
  // Records the message keys instead of showing them.
  vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({
    show: (text: string) => void player.toasts.push(text),
  } as never);
  const web = page.game.device.page ?? expect.fail('no page');
  // Keeps the page's other functions, but stores a copied text as the player's link.
  page.game.device.page = {
    ...web,
    address: 'https://kiosk.example/',
    copy: async (text) => {
      player.link = text;
    },
  };
  // With 0 copies the save is left alone: a new player stays below the level for gifts, and a
  // returning one keeps what the browser has stored.
  if (copies) {
    page.save.userData.playerData.level = 18;
    const card = cardOf(player);
    card.addCount(copies);
    player.cards.getGroupData(card.groupId)?.setUnlock();
    // The server must have the cards before the player can give one away in a test.
    await waitForUpload(player);
  }
  return player;
}

const cardOf = ({ cards }: Player) => cards.getCardData(CARD) ?? expect.fail('no card');
const counts = (...players: readonly Player[]) => players.map((player) => cardOf(player).count);
const account = ({ page }: Player) => game.server.accounts.find(page.uid) ?? expect.fail('no account');

/** Uploads the save and waits until the server has it. */
async function waitForUpload(player: Player): Promise<void> {
  player.page.game.PlayerManager.forceSync();
  // Read after the sync was started, so the wait is for a version that includes the latest
  // changes.
  const { version } = player.page.save.userData;
  await eventually(() => expect(account(player).save.version).toBeGreaterThanOrEqual(version));
}

/** Gives a card and copies its link. */
async function give(player: Player): Promise<string> {
  const gift = await player.gifts.giveCards(CARD, 0);
  if (!gift.success) return expect.fail(player.toasts.join());
  player.gifts.shareJigsaw(gift.recordId, cardOf(player));
  // shareJigsaw() is not awaited, so the link may arrive a little later. Checking for this gift's
  // id avoids returning the link of an earlier one.
  await eventually(() => expect(player.link).toContain(gift.recordId));
  return player.link;
}

/** Opens a link. */
function follow({ openedLinks, gifts }: Player, link: string): Promise<void> {
  // Hands over the link's query parameters, as if the game had been opened through it.
  openedLinks.add(Object.fromEntries(new URL(link).searchParams));
  return gifts.onReceiveCards(false);
}

test('gives the card of a link only to the first player who opens it', async () => {
  const giver = await open(3);
  const link = await give(giver);
  const [friend, other] = [await open(1), await open(1)];
  await follow(giver, link);
  // Giving took one of 3 cards; opening their own link does not bring it back.
  expect([giver.toasts, counts(giver)]).toEqual([['share_link_copied', 'gift_own_waits'], [2]]);

  await Promise.all([follow(friend, link), follow(other, link)]);
  // Either player may win the race, so the counts are sorted: one has 1 + 1 cards, the other still
  // 1. Just the loser sees a message.
  expect(counts(friend, other).sort()).toEqual([1, 2]);
  expect([...friend.toasts, ...other.toasts]).toEqual(['UI_CARD_SLOW_BIG']);

  const happy = counts(friend)[0] === 2 ? friend : other;
  await follow(happy, link);
  expect([counts(giver), counts(happy), happy.toasts]).toEqual([[2], [2], ['gift_is_yours']]);
  // The winner's save reaches the server before the giver asks again, and now the answer is that
  // the card was taken.
  await waitForUpload(happy);
  await follow(giver, link);
  expect(giver.toasts.at(-1)).toBe('gift_own_taken');
});

test("keeps a link until the player has the required level, and says if the giver's account was deleted", async () => {
  const giver = await open(3);
  const [early, late] = [await give(giver), await give(giver)];
  const browser = new MemoryStore();
  // Without copies the newcomer's level is not raised, so the link has to wait.
  const newcomer = await open(0, browser);
  await follow(newcomer, early);
  expect([newcomer.toasts, newcomer.gifts.dueGifts]).toEqual([['UI_JIGSAW_GOTO_UPLEVEL'], []]);
  await waitForUpload(newcomer);
  // The first page is closed before another one uses the same store.
  newcomer.page.close();
  const again = await open(1, browser);
  // The second call must find nothing to claim: 1 card of their own plus 1 from the link makes 2,
  // not 3.
  await again.gifts.openDueGifts();
  await again.gifts.openDueGifts();
  expect([again.toasts, counts(again)]).toEqual([[], [2]]);
  // The second link was not opened before its giver's account disappears, so it leads to a message
  // instead of a card.
  await game.server.controls.deleteAccount(giver.page.uid);
  await follow(again, late);
  expect(again.toasts).toEqual(['gift_giver_gone']);
});

test('adds a card once if the response was lost and the player opens the link again', async () => {
  const giver = await open(2);
  const link = await give(giver);
  const friend = await open(1);
  game.server.controls.loseNextResponse(EnMid.MID_NC_RECEIVE_CARD);
  await follow(friend, link);
  // The card arrives despite the lost response, and without any message.
  expect([friend.toasts, counts(friend)]).toEqual([[], [2]]);
  // Two attempts at once and one without a new link add no card, and together show a single
  // message.
  await Promise.all([follow(friend, link), follow(friend, link)]);
  await friend.gifts.onReceiveCards(false);
  expect([friend.toasts, counts(giver, friend)]).toEqual([['gift_is_yours'], [1, 2]]);
});

test('claims a card after a restart if the player has opened its link without a connection', async () => {
  const giver = await open(2);
  const link = await give(giver);
  const browser = new MemoryStore();
  const friend = await open(1, browser);
  // The connection ends before the link is opened, so the card cannot be claimed in this session.
  friend.page.game.Socket.end();
  await follow(friend, link);
  expect([friend.toasts, counts(friend)]).toEqual([['UI_wlyc'], [1]]);
  friend.page.close();
  // Opened with 0 copies, so the 2 cards can only be the stored one and the claimed one.
  const again = await open(0, browser);
  await again.gifts.openDueGifts();
  expect([again.toasts, counts(again)]).toEqual([[], [2]]);
});

test('gives one card if the response was lost', async () => {
  const giver = await open(2);
  game.server.controls.loseNextResponse(EnMid.MID_NC_GIVE_CARD);
  const link = await give(giver);
  const friend = await open(1);
  await follow(friend, link);
  // The giver pays one card, 2 to 1, though the answer to the first request was lost.
  expect(counts(giver, friend)).toEqual([1, 2]);
});
