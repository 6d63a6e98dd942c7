import { expect, test } from 'vitest';
import type { FireflyController } from '#events/firefly/FireflyController';
import type { FireflyMatchController } from '#events/firefly/FireflyMatchController';
import { ResourceType } from '#framework/ResourceDefine';
import { EnMid } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { eventually } from '../testing/eventually';
import { freshServer, tables } from './freshServer';
import type { GamePage } from './GamePage';
import { playEvents } from './playEvents';

/* The match of the fireflies, on pages that lose answers and crash. */

const [WAITING, SEARCHING, MATCHING, , WIN] = [0, 1, 2, 3, 4];
/** What the first of a team that wins the first match gets. */
const DIAMONDS = 2;

const game = freshServer((server) => server.controls.setEvents([...(openEvents('39') ?? [])]));

interface Player {
  readonly page: GamePage;
  readonly match: FireflyMatchController;
  readonly data: NonNullable<FireflyController['record']>;
}

async function open(): Promise<Player> {
  const page = await game.openPage();
  page.game.ClientConfigManager.override(tables);
  const { FireflyController } = await import('#events/firefly/FireflyController');
  const { FireflyMatchController } = await import('#events/firefly/FireflyMatchController');
  const instance = await playEvents(page, game.server);
  const rules = instance.addController(FireflyController);
  const match = instance.addController(FireflyMatchController);
  page.controllers.set('FireflyController', rules);
  page.controllers.set('FireflyMatchController', match);
  rules.gameStart();
  match.gameStart();
  return {
    page,
    match,
    get data() {
      return rules.record ?? expect.fail();
    },
  };
}

const diamonds = ({ page }: Player) => page.amount(ResourceType.Diamond);

/** The next thing that a player does or waits for; true when a match is behind him. */
async function goOn(player: Player): Promise<boolean> {
  const { data, match } = player;
  const { rewardCnt } = data;
  if (data.matchStatus === WAITING) await match.matchBegin();
  else if (data.matchStatus === SEARCHING) {
    game.server.controls.forwardClock(10);
    await eventually(() => expect(data.matchStatus).not.toBe(SEARCHING));
  } else if (data.matchStatus === MATCHING) {
    await eventually(() => expect(match.room).toBeDefined());
    // Nobody catches them faster.
    game.server.controls.forwardClock(20);
    match.tryAddMatchValue(20);
  } else await match.receiveReward();
  return player.data.rewardCnt > rewardCnt;
}

async function finish(player: Player): Promise<void> {
  for (let steps = 0; !(await goOn(player)); steps++) expect(steps).toBeLessThan(25);
}

test('each match is won and paid once, and the next one begins, though every kind of answer gets lost', async () => {
  const player = await open();
  const before = diamonds(player);
  for (const mid of [
    EnMid.MID_NC_JOIN_FIREFLY_FOREST,
    EnMid.MID_NC_SEARCH_FIREFLY_FOREST_MATCH,
    EnMid.MID_NC_SEARCH_FIREFLY_FOREST_DATA,
    EnMid.MID_NC_RECEIVE_FIREFLY_FOREST_REWARD,
  ])
    game.server.controls.loseNextAnswer(mid);
  await finish(player);
  expect([diamonds(player) - before, player.data.matchValue, player.data.matchStatus]).toEqual([DIAMONDS, 0, WAITING]);
  expect([await player.match.matchBegin(), player.data.rewardCnt]).toEqual([true, 1]);
});

test('a match goes on where it was, though the page crashes in the middle of every step and is closed after it', async () => {
  let player = await open();
  const before = diamonds(player);
  while (player.data.rewardCnt === 0) {
    if (player.data.matchStatus !== SEARCHING) void goOn(player);
    await new Promise((resolve) => setTimeout(resolve, 5));
    player.page.crash();
    player = await open();
    await goOn(player);
    player.page.close();
    player = await open();
  }
  expect(diamonds(player) - before).toBe(DIAMONDS);
});

test('a won match waits without a connection, and on the day after', async () => {
  const player = await open();
  const before = diamonds(player);
  while (player.data.matchStatus !== WIN) await goOn(player);
  game.server.controls.loseNextAnswer(EnMid.MID_NC_RECEIVE_FIREFLY_FOREST_REWARD);
  expect(await player.match.receiveReward()).toEqual({ outcome: 'unanswered' });
  expect(player.data.matchStatus).toBe(WIN);
  game.server.controls.forwardClock(2.2 * 86_400);
  player.page.close();
  const later = await open();
  expect(later.data.matchStatus).toBe(WIN);
  // What the server has paid may have come with the save.
  expect((await later.match.receiveReward()).outcome).not.toBe('unanswered');
  expect([diamonds(later) - before, later.data.matchStatus]).toEqual([DIAMONDS, WAITING]);
  expect(await later.match.matchBegin()).toBe(false);
});

test('a prize that was paid as the page crashed does not keep the player from the next match', async () => {
  const player = await open();
  const before = diamonds(player);
  while (player.data.matchStatus !== WIN) await goOn(player);
  game.server.controls.loseNextAnswer(EnMid.MID_NC_RECEIVE_FIREFLY_FOREST_REWARD);
  void player.match.receiveReward();
  const granted = () => game.server.accounts.find(player.page.uid)?.save.grant?.claim;
  await eventually(() => expect(granted()).toContain('match'));
  player.page.crash();
  const again = await open();
  expect([again.data.matchStatus, diamonds(again) - before]).toEqual([WIN, DIAMONDS]);
  expect(await again.page.game.PlayerManager.upload()).toBe(true);
  expect([await again.match.upMatchData(), again.data.matchStatus]).toEqual([false, WAITING]);
  expect([await again.match.matchBegin(), again.data.rewardCnt, diamonds(again) - before]).toEqual([true, 1, DIAMONDS]);
});
