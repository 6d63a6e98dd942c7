/*
 * Plays matches of the firefly event against a test server and compares the player's diamonds
 * before and after. A player consists of a page, the match controller and the event's current
 * record. The function takeNextStep chooses its action by the match status in this record, so it
 * can go on after a lost response or on a page opened after a crash. Tests that need a certain
 * status repeat it until the record shows that status, and then cause the failure at this point.
 */
import { expect, test } from 'vitest';
import type { FireflyController } from '#events/firefly/FireflyController';
import type { FireflyMatchController } from '#events/firefly/FireflyMatchController';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnMid } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { readPart } from '../save/readPart';
import { eventually } from '../testing/eventually';
import { cutAt } from './cutAt';
import { freshServer, tables } from './freshServer';
import type { GamePage } from './GamePage';
import { playEvents } from './playEvents';

/* Matches of the firefly event on pages that lose responses and crash. */

const [WAITING, SEARCHING, MATCHING, , WIN] = [0, 1, 2, 3, 4];
/** Number of diamonds that the player wins in the first match. */
const DIAMONDS = 2;

/**
 * Runs only the events that openEvents returns for '39', in place of the server's own choice.
 */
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
    // Reads the record anew at each access, so a test does not hold on to an old object. A missing
    // record fails the test at once.
    get data() {
      return rules.record ?? expect.fail();
    },
  };
}

const diamonds = ({ page }: Player) => page.amount(ResourceType.Diamond);

/** Does the player's next step. Returns true if the reward of a match was claimed. */
async function takeNextStep(player: Player): Promise<boolean> {
  const { data, match } = player;
  // Copies the counter before the step, because the step can change the record. The comparison at
  // the end then tells whether this very step has claimed a reward.
  const { rewardCnt } = data;
  if (data.matchStatus === WAITING) await match.matchBegin();
  else if (data.matchStatus === SEARCHING) {
    game.server.controls.forwardClock(10);
    await eventually(() => expect(data.matchStatus).not.toBe(SEARCHING));
  } else if (data.matchStatus === MATCHING) {
    // The status can change before the data of the match is there, and fireflies can only be added
    // once it has arrived.
    await eventually(() => expect(match.matchData).toBeDefined());
    // Gives the player enough time for 20 fireflies.
    game.server.controls.forwardClock(20);
    match.tryAddMatchValue(20);
  } else await match.receiveReward();
  return player.data.rewardCnt > rewardCnt;
}

async function finish(player: Player): Promise<void> {
  // Allows 25 steps without a claimed reward, counted from 0 to 24, and fails at the next one.
  for (let steps = 0; !(await takeNextStep(player)); steps++) expect(steps).toBeLessThan(25);
}

test('grants the prize of each match once and starts the next one if a response of each type is lost', async () => {
  const player = await open();
  const before = diamonds(player);
  // All four losses are set up in advance. Each waits for its own type of message, so the match
  // meets them one after another, at joining, searching, loading and claiming.
  for (const mid of [
    EnMid.MID_NC_JOIN_FIREFLY_FOREST,
    EnMid.MID_NC_SEARCH_FIREFLY_FOREST_MATCH,
    EnMid.MID_NC_SEARCH_FIREFLY_FOREST_DATA,
    EnMid.MID_NC_RECEIVE_FIREFLY_FOREST_REWARD,
  ])
    game.server.controls.loseNextResponse(mid);
  await finish(player);
  // Two more diamonds mean that the repeated claim was granted once: a second grant would give
  // four. The points are back at 0 and the player waits for a match.
  expect([diamonds(player) - before, player.data.matchValue, player.data.matchStatus]).toEqual([DIAMONDS, 0, WAITING]);
  // The next match begins, and the counter stays at 1 because only a claimed reward raises it.
  expect([await player.match.matchBegin(), player.data.rewardCnt]).toEqual([true, 1]);
});

test('uploads new fireflies when the next list of the teams arrives', async () => {
  const player = await open();
  while (player.data.matchStatus !== MATCHING) await takeNextStep(player);
  await eventually(() => expect(player.match.matchData).toBeDefined());
  player.match.tryAddMatchValue(2);
  game.server.controls.forwardClock(20);
  // The call itself only reports that the list has arrived. The upload is checked separately
  // below, in the save on the server.
  expect(await player.match.upMatchData()).toBe(true);
  const counted = () => {
    // Decodes the activity part of the save that the server holds, so the page's own value cannot
    // satisfy the test.
    const { save } = game.server.accounts.find(player.page.uid) ?? expect.fail();
    return readPart(save.parts, 'activityData').fireflyData?.matchValue;
  };
  await eventually(() => expect(counted()).toBe(2));
});

test('continues a match after the page has crashed during each step', async () => {
  let player = await open();
  const before = diamonds(player);
  while (player.data.rewardCnt === 0) {
    // The step cannot end, because the page crashes.
    if (player.data.matchStatus !== SEARCHING) takeNextStep(player).catch(() => {});
    // Leaves the unfinished step 5 ms of real time, so the crash can come before, during or after
    // its request. Its rejection is caught above, since an unhandled one would fail the test run.
    await new Promise((resolve) => setTimeout(resolve, 5));
    player.page.crash();
    player = await open();
    // Awaits a whole step on the new page, so that the loop moves on even if the crashed step
    // achieved nothing.
    await takeNextStep(player);
    player.page.close();
    player = await open();
  }
  expect(diamonds(player) - before).toBe(DIAMONDS);
});

test('keeps a won match without a connection, and until the next day', async () => {
  const player = await open();
  const before = diamonds(player);
  while (player.data.matchStatus !== WIN) await takeNextStep(player);
  // From here the claim gets no answer. The status must stay at WIN, because the player could not
  // claim the prize again if the page dropped the match now.
  cutAt(game.server, player.page, EnMid.MID_NC_RECEIVE_FIREFLY_FOREST_REWARD, false);
  expect((await player.match.receiveReward()).outcome).toBe('unanswered');
  expect(player.data.matchStatus).toBe(WIN);
  // Moves the clock by 2.2 days, which is 190,080 seconds, so that the page opens on a later day
  // with a new connection.
  game.server.controls.forwardClock(2.2 * 86_400);
  player.page.close();
  const later = await open();
  expect(later.data.matchStatus).toBe(WIN);
  expect((await later.match.receiveReward()).outcome).toBe('granted');
  expect([diamonds(later) - before, later.data.matchStatus]).toEqual([DIAMONDS, WAITING]);
  // The old prize is still granted at this time, but a new match can no longer begin.
  expect(await later.match.matchBegin()).toBe(false);
});

test('allows the next match if the page crashed while the prize was granted', async () => {
  const player = await open();
  const before = diamonds(player);
  while (player.data.matchStatus !== WIN) await takeNextStep(player);
  game.server.controls.loseNextResponse(EnMid.MID_NC_RECEIVE_FIREFLY_FOREST_REWARD);
  void player.match.receiveReward();
  const claimed = () => game.server.accounts.find(player.page.uid)?.claimed;
  // Waits until the account lists the claim. Only then does the crash leave a prize that the
  // server has granted and the page has not heard of.
  await eventually(() => expect(claimed()).toContainEqual(expect.stringContaining('match')));
  player.page.crash();
  const again = await open();
  // The new page already has the two diamonds but still shows a won match, so its status alone
  // does not tell whether the prize is due.
  expect([again.data.matchStatus, diamonds(again) - before]).toEqual([WIN, DIAMONDS]);
  expect(await again.page.game.PlayerManager.upload()).toBe(true);
  // The order matters: upMatchData returns false, and the status read after it is WAITING. This
  // lets the player begin again without another two diamonds.
  expect([await again.match.upMatchData(), again.data.matchStatus]).toEqual([false, WAITING]);
  expect([await again.match.matchBegin(), again.data.rewardCnt, diamonds(again) - before]).toEqual([true, 1, DIAMONDS]);
});
