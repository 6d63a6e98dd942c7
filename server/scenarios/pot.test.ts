/*
 * Plays the pot event against the server and checks that hits, sticks and prizes agree after
 * disturbances. `open` starts the event on a page, and `breakPot` drives it through one whole
 * round. The tests lose responses, close the page after hits, or cut the connection while the
 * player goes on hitting, then compare the page with the server's count.
 */
import { expect, test } from 'vitest';
import type { HalloweenController } from '#events/halloween/HalloweenController';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnMid } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { eventually } from '../testing/eventually';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { offline } from './offline';
import { playEvents } from './playEvents';

/* The pot event on pages that are closed, lose responses or lose the connection. */

const FIGHTING = 3;

const game = freshServer((server) => server.controls.setEvents([...(openEvents('38') ?? [])]));

interface Player {
  readonly page: GamePage;
  readonly pots: HalloweenController;
}

async function open(): Promise<Player> {
  const page = await game.openPage();
  const { HalloweenController } = await import('#events/halloween/HalloweenController');
  const instance = await playEvents(page, game.server);
  const pots = instance.addController(HalloweenController);
  pots.gameStart();
  return { page, pots };
}

/**
 * Returns the player's diamonds, in which the first test measures the prize.
 */
const energy = ({ page }: Player) => page.amount(ResourceType.Diamond);
/**
 * Stays at -1 while there is no event data. `breakPot` takes a change of this number as the end of
 * the round.
 */
const round = ({ pots }: Player) => pots.halloweenData?.joinCnt ?? -1;

/** Hits that the pot still needs, according to the server. */
function openPoints({ page }: Player): number {
  const { accounts, rankings } = game.server;
  const account = accounts.find(page.uid) ?? expect.fail('no account');
  const run = account.matches[0] ?? expect.fail('no match');
  return rankings.matches.rooms.countMissingPoints(account, run, run.seats.at(-1) ?? expect.fail('no seat'));
}

/** Hits the pot until it breaks, then claims the prize. */
async function breakPot(player: Player): Promise<void> {
  // Each step does one thing: claim a waiting reward, hit the pot, or advance the clock by 10
  // seconds and refresh. Hits stop once the uncounted ones cover what the pot still needs, so the
  // refresh can bring the server's count up to date.
  const { pots } = player;
  const before = round(player);
  for (let steps = 0; round(player) === before; steps++) {
    // Hits count as steps too, since `continue` still increases `steps`. A round that never ends
    // fails after 60 steps.
    expect(steps).toBeLessThan(60);
    if (pots.hasReward) await pots.requestGetReward();
    else if (pots.pot.remainCount > pots.uncountedHits && pots.hitPumpkins()) continue;
    else {
      game.server.controls.forwardClock(10);
      await pots.joinAndRefresh();
      await new Promise((resolve) => setTimeout(resolve, 150));
    }
  }
}

test('breaks the first pot with the free sticks and grants its prize once if a response of each type is lost', async () => {
  const player = await open();
  const before = energy(player);
  for (const answer of [
    EnMid.MID_NC_JOIN_HALLOWEEN,
    EnMid.MID_NC_SEARCH_HALLOWEEN,
    EnMid.MID_NC_HALLOWEEN_SEARCH_PINATA,
    EnMid.MID_NC_HALLOWEEN_HIT_PINATA,
    EnMid.MID_NC_RECEIVE_HALLOWEEN_REWARD,
  ])
    game.server.controls.loseNextResponse(answer);
  await breakPot(player);
  // Three diamonds, no sticks left, and one round finished. A claim repeated after its lost
  // response must not add a second prize.
  expect([energy(player) - before, player.pots.getResourceCount(), round(player)]).toEqual([3, 0, 1]);
});

test('keeps hits if the page is closed before the server knows of them', async () => {
  let player = await open();
  await player.pots.joinAndRefresh();
  for (let i = 0; i < 4; i++) expect(player.pots.hitPumpkins()).toBe(true);
  player.page.close();
  player = await open();
  // The four hits came out of six sticks, so the reopened page shows 2 sticks and a score of 4
  // before it contacts the server.
  expect([player.pots.getResourceCount(), player.pots.halloweenData?.score]).toEqual([2, 4]);
  await player.pots.joinAndRefresh();
  await eventually(() => expect(player.pots.pot.remainCount).toBe(2));
  await breakPot(player);
  expect(round(player)).toBe(1);
});

test.each([
  ['before other players', 0],
  ['after other players', 20 * 3600],
])('takes sticks only for hits that count if the connection is restored %s have hit the pot', async (_, away) => {
  const player = await open();
  const { page, pots } = player;
  await breakPot(player);
  // The first pot used up the free sticks, so the player now has exactly 40.
  pots.addResourceCount(40);
  while (pots.halloweenStatus !== FIGHTING) {
    game.server.controls.forwardClock(10);
    await pots.joinAndRefresh();
  }
  const { createRoomClient: openRooms } = page.game.services;
  // Set before the cut, so that the page cannot reconnect by itself.
  page.game.services.createRoomClient = offline;
  game.server.controls.cutConnection(page.uid);
  await eventually(() => {
    pots.hitPumpkins();
    // The page goes on taking sticks offline until the pot has had its full number of hits.
    expect([pots.getResourceCount(), page.hasPrompt]).toEqual([40 - pots.pot.maxCount, true]);
  });
  game.server.controls.forwardClock(away);
  // Asked after the clock has moved but before the page reconnects, so the player's late hits are
  // not in it yet. If the pot takes 10 hits and the server still misses 4, the player drops to 30
  // sticks offline and must end with 36.
  const left = openPoints(player);
  page.game.services.createRoomClient = openRooms;
  page.pressButton();
  await eventually(() => expect(page.isConnected).toBe(true));
  // The server counts the hits with the next upload, so the first checks can fail.
  await eventually(async () => {
    await pots.match.updatePlayers();
    expect([pots.list[0]?.value, pots.getResourceCount()]).toEqual([left, 40 - left]);
  });
});
