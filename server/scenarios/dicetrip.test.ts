/*
 * Plays matches of the dice trip event against a test server and checks that a finished match
 * yields one prize and lets the next one begin. A player is a page together with the event's
 * controller. The function takeNextStep looks at the state of the trip and does whatever comes
 * next, so a test can simply call it again after a lost response or on a new page after a crash.
 * The trip shows what the page believes, while seats and prizes are read from the server's
 * account, which outlives the page.
 */
import { expect, test } from 'vitest';
import type { ChristmasController } from '#events/dicetrip/ChristmasController';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnMid } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { isGranted } from '../accounts/isGranted';
import { eventually } from '../testing/eventually';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { playEvents } from './playEvents';

/* The dice trip event on pages that lose responses and crash. */

const game = freshServer((server) => server.controls.setEvents([...(openEvents('43') ?? [])]));

interface Player {
  readonly page: GamePage;
  readonly rules: ChristmasController;
}

/**
 * Imports the event's modules after the page has opened, because each page has its own modules.
 * The asset loader is replaced before gameStart, so that the event reads its JSON from the content
 * files.
 */
async function open(): Promise<Player> {
  const page = await game.openPage();
  const { AssetsManager } = await import('#framework/assets/AssetsManager');
  const { JsonAsset } = await import('#engine/assets/assets');
  const { jsonOf } = await import('#hosts/headless/contentFiles');
  const { ChristmasController: Rules } = await import('#events/dicetrip/ChristmasController');
  const instance = await playEvents(page, game.server);
  instance.addManager(AssetsManager).loadJsonAsync = async (path) => new JsonAsset(path, await jsonOf(path)).addRef();
  const rules = instance.addController(Rules);
  rules.gameStart();
  return { page, rules };
}

/** Does the player's next step. Returns true if the server has answered a claim of a match reward. */
async function takeNextStep({ page, rules: { trip } }: Player): Promise<boolean> {
  const { resData } = page.save.userData;
  if (trip.state === 'away') await trip.join(2);
  else if (trip.state === 'searching') {
    // The search depends on the server's clock, so moving it by ten seconds replaces a real wait.
    // The page learns the result later, hence the wait for the new state.
    game.server.controls.forwardClock(10);
    await eventually(() => expect(trip.state).toBe('playing'));
  } else if (trip.state === 'over') {
    await trip.match.onFinished();
    // After a lost response the outcome is 'unanswered' and the step counts as unfinished. The
    // caller then tries again from the state that the trip has by then.
    return (await trip.claim()).outcome !== 'unanswered';
  } else if (await trip.loadMatch()) {
    await trip.open();
    for (let i = 0; i < 5; i++) {
      // Sets the dice to one before each throw, so that none of the five throws depends on what
      // the previous one has used up.
      resData.setResourceByType(ResourceType.IceDice, 1);
      if (trip.record.luckyDice) trip.throwFace(6);
      else trip.throwDice();
    }
  }
  return false;
}

async function finish(player: Player): Promise<void> {
  // Up to 60 steps may pass without an answered claim, counted from 0 to 59. One more fails the
  // test, so a stuck match cannot loop forever.
  for (let steps = 0; !(await takeNextStep(player)); steps++) expect(steps).toBeLessThan(60);
}

/**
 * Gives a pair of match number and place for each seat: '2,1' is first place in match 2. A
 * repeated join would show up as an additional pair. The result is undefined if the server has no
 * such account.
 */
const seatsOf = ({ page }: Player) =>
  game.server.accounts.find(page.uid)?.matches.flatMap(({ seats }) => seats.map(({ match, place }) => [match, place]));
/** Numbers of the matches whose prize was granted. */
const grantedMatches = ({ page }: Player): readonly number[] => {
  // Asks the account about matches 1 to 3 only, which is enough for these tests. Without an
  // account the list is empty.
  const account = game.server.accounts.find(page.uid);
  return account ? [1, 2, 3].filter((match) => isGranted(account, `match:4301:${match}`)) : [];
};

test('ends each match with one prize and starts the next one if a response of each type is lost', async () => {
  const player = await open();
  const { controls } = game.server;
  controls.loseNextResponse(EnMid.MID_NC_JOIN_RICH_MAN);
  controls.loseNextResponse(EnMid.MID_NC_SEARCH_RICH_MAN);
  controls.loseNextResponse(EnMid.MID_NC_SEARCH_RICH_MAN_DATA);
  controls.loseNextResponse(EnMid.MID_NC_RECEIVE_RICH_MAN_REWARD);
  await finish(player);
  expect(player.rules.trip.record).toMatchObject({ rewardCnt: 1, matchStatus: 0 });
  // The second match loses the responses to an upload and to the ranking instead, so both kinds of
  // failure meet a player who already has one prize.
  controls.loseNextResponse(EnMid.MID_NC_USER_SAVE_DATA);
  controls.loseNextResponse(EnMid.MID_NC_GET_ACTIVITY_RANK);
  await finish(player);
  expect(seatsOf(player)?.map((seat) => seat.join())).toEqual(['1,1', '2,1']);
  expect(grantedMatches(player)).toEqual([1, 2]);
});

test('continues a match after the page has crashed during each step', async () => {
  let player = await open();
  for (let steps = 0; !grantedMatches(player).length; steps++) {
    expect(steps).toBeLessThan(60);
    // The step is not awaited, so the crash 5 ms later can hit it halfway. The search is left out,
    // because its step moves the server's clock and waits for the page to follow.
    if (player.rules.trip.state !== 'searching') void takeNextStep(player);
    await new Promise((resolve) => setTimeout(resolve, 5));
    player.page.crash();
    player = await open();
    // This step runs to its end on the new page, so every round can make progress even if the
    // crash undid the previous step.
    await takeNextStep(player);
    player.page.close();
    player = await open();
  }
  expect(seatsOf(player)?.map((seat) => seat.join())).toEqual(['1,1']);
});

test('allows the next match if the page crashed while the prize was granted', async () => {
  const player = await open();
  while (player.rules.trip.state !== 'over') await takeNextStep(player);
  game.server.controls.loseNextResponse(EnMid.MID_NC_RECEIVE_RICH_MAN_REWARD);
  void player.rules.trip.claim();
  // Waits for the grant on the server before the crash. Otherwise the page could crash before its
  // claim had any effect, and the test would check another case.
  await eventually(() => expect(grantedMatches(player)).toEqual([1]));
  player.page.crash();
  const { trip } = (await open()).rules;
  // The elements are evaluated from left to right: the new page first believes that the match is
  // over, loadMatch then finds none to continue, and after this call the player is away and may
  // join.
  expect([trip.state, await trip.loadMatch(), trip.state]).toEqual(['over', false, 'away']);
  await trip.join(3);
  expect(trip.state).toBe('searching');
});

test('starts the next match without the points of the last one', async () => {
  const player = await open();
  await finish(player);
  await player.rules.trip.join(3);
  // The match has begun on the server, and the game does not know it yet.
  game.server.controls.forwardClock(10);
  player.page.save.userResData.addResource(ResourceType.Coin, 1);
  await player.page.game.PlayerManager.upload();
  // The second seat belongs to the new match. Its score must be 0 although the upload came from a
  // page that still held the state from before the start.
  expect(game.server.accounts.find(player.page.uid)?.matches[0]?.seats[1]?.score).toBe(0);
});
