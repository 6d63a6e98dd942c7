/*
 * Checks that a wish pays out exactly once when a response is lost, the page crashes or stars are
 * bought. Each test gets a player with an open wish from open(), reads energy and diamonds with
 * held(), then chooses a star and ends the wish by claiming or buying. Balances are compared as
 * differences from the first reading, not as fixed totals.
 */
import { expect, test } from 'vitest';
import type { Wish } from '#events/skyrace/Wish';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnMid, EnPayPointType } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { eventually } from '../testing/eventually';
import { freshServer, tables } from './freshServer';
import type { GamePage } from './GamePage';
import { playEvents } from './playEvents';
import { buy, preparePurchases } from './preparePurchases';

/* Wishes in the balloon race, whose rewards the server grants. */

const game = freshServer((server) => server.controls.setEvents([...(openEvents('46') ?? [])]));
/** Number of meteor pieces that a wish costs. */
const PIECES = 30;
/** Amounts of energy and diamonds behind two stars of the wish. */
const [POWER, DIAMONDS] = [180, 36];

interface Player {
  readonly page: GamePage;
  readonly wish: Wish;
  /** Ends the wish, like the button in its window. */
  end(): Promise<void>;
}

async function open(): Promise<Player> {
  const page = await game.openPage();
  page.game.ClientConfigManager.override(tables);
  const { SkyController } = await import('#events/skyrace/SkyController');
  const { SkyTaskController } = await import('#events/skyrace/SkyTaskController');
  const { SkyWishViewController } = await import('#events/skyrace/SkyWishViewController');
  await import('#events/skyrace/register');
  const instance = await playEvents(page, game.server);
  const [sky, notes] = [instance.addController(SkyController), instance.addController(SkyTaskController)];
  page.controllers.set('SkyController', sky);
  const window = new SkyWishViewController();
  page.controllers.set('SkyWishViewController', window);
  await preparePurchases(page);
  sky.gameStart();
  // After a crash, the wish from the earlier page can still be open. Joining and paying are then
  // skipped, so the choice made before the crash stays in place.
  if (!sky.wish.isOpen) {
    await sky.match.join();
    await notes.refresh();
    page.save.userResData.setResourceByType(ResourceType.MeteorPiece, PIECES);
    await notes.commit(notes.wishTask ?? expect.fail());
  }
  return { page, wish: sky.wish, end: () => window.claim() };
}

const held = ({ page }: Player) => [page.amount(ResourceType.Power), page.amount(ResourceType.Diamond)] as const;

test.each([
  ['all responses arrive', undefined],
  ['the response to the upload of the choice is lost', EnMid.MID_NC_USER_SAVE_DATA],
  ['the page crashes after the choice', 'crash'],
] as const)('grants the chosen star once if %s', async (_, fault) => {
  let player = await open();
  const [power, diamonds] = held(player);
  // Must be set before the choice, so that the response to the choice's own upload is the one
  // lost.
  if (typeof fault === 'number') game.server.controls.loseNextResponse(fault);
  player.wish.choose(1);
  if (fault === 'crash') {
    await player.page.game.PlayerManager.upload();
    player.page.crash();
    player = await open();
  }
  // A claim can leave the wish open, so it is repeated until the wish closes. The balances below
  // show that repeats add nothing.
  while (player.wish.isOpen) await player.end();
  await player.page.game.PlayerManager.upload();
  await eventually(() => expect(held(player)).toEqual([power, diamonds + DIAMONDS]));
  player.page.close();
  // A new page shows what was really stored, including anything granted a second time on return.
  const later = await open();
  expect(held(later)).toEqual([power, diamonds + DIAMONDS]);
});

test('grants the bought stars once', async () => {
  const player = await open();
  const [power, diamonds] = held(player);
  player.wish.choose(0);
  await player.page.game.PlayerManager.upload();
  await buy(player.page, '180096', EnPayPointType.WISH_GIFT, 30, player.wish.rewardsForSale);
  await eventually(() => expect(player.wish.isOpen).toBe(false));
  await player.page.game.PlayerManager.upload();
  // Choosing star 0 and buying the stars adds 180 energy and 36 diamonds in total. A double grant
  // would show as 360 or 72.
  expect(held(player)).toEqual([power + POWER, diamonds + DIAMONDS]);
});
