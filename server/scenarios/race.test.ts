/*
 * Drives a player through the space race against a local server and checks that faults neither
 * duplicate nor lose the prize. A race is a small state machine: takeNextStep reads the status,
 * score and claimed gift from the player's record and performs the one action that fits, from
 * joining and matching through scoring and claiming to preparing the next stage. finishRace
 * repeats this until a race is over. As the next action comes from the record alone, the same
 * function also resumes a race on a reopened page.
 */
import { expect, test } from 'vitest';
import type { EventMatch } from '#activity/match/EventMatch';
import { SpaceStatus } from '#activity/match/races';
import type { UserSpaceTravelDataModel } from '#data/parts/UserSpaceTravelDataModel';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { make } from '#schema/codec';
import { ClientConfigSchema, EnMid } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { eventually } from '../testing/eventually';
import { freshServer, tables } from './freshServer';
import type { GamePage } from './GamePage';
import { playEvents } from './playEvents';

/* The space race on pages that lose responses and crash. */

const GOAL = 40;
/** Number of diamonds in the prize. All places get the same prize. */
const PRIZE_DIAMONDS = 10;
/**
 * The same rows go into the server's tables and, in open, into the page's config, so both sides
 * use the same target and gifts.
 */
const matchStages = ['1680001', '1680002'].map((id) => ({
  id,
  target: GOAL,
  rankGift: Array(5).fill('1202002').join(),
}));

const game = freshServer((server) => {
  server.controls.setEvents([...(openEvents('32') ?? [])]);
  server.controls.setTables({ matchStages });
});

interface Player {
  readonly page: GamePage;
  readonly match: EventMatch;
  readonly race: UserSpaceTravelDataModel;
}

async function open(): Promise<Player> {
  const page = await game.openPage();
  page.game.ClientConfigManager.override(make(ClientConfigSchema, { ...tables, matchStages }));
  const { SpaceTravelController } = await import('#events/spacerace/SpaceTravelController');
  const instance = await playEvents(page, game.server);
  const record = () => page.save.userData.spaceTravelData;

  const event = instance.addController(SpaceTravelController);
  event.gameStart();
  const { match } = event;
  return {
    page,
    match,
    // A getter, so each read takes the record that the save holds at that moment. takeNextStep
    // destructures it once and keeps that record for the whole step.
    get race() {
      return record();
    },
  };
}

/** Does the player's next step. Returns true if a race has ended and its reward was claimed. */
async function takeNextStep({ page, match, race }: Player): Promise<boolean> {
  const { PlayerManager } = page.game;
  if (race.status === SpaceStatus.MATCHING) {
    game.server.controls.forwardClock(10);
    await eventually(() => expect(race.status).toBe(SpaceStatus.FIGHTING));
  } else if (race.status !== SpaceStatus.FIGHTING) await match.join();
  else if (race.currentScore < GOAL) {
    // The server accepts only as many points as fit the elapsed time, so the test moves the clock forward.
    game.server.controls.forwardClock(5);
    // Half the goal per step covers both branches below: from 0, the first step reaches 20 and
    // only syncs, the second reaches 40 and finishes the match.
    race.addScore(GOAL / 2);
    match.sortPlayers();
    if (race.currentScore < GOAL) PlayerManager.sync();
    else await match.onFinished();
  } else if (!race.rankGift) await match.claim();
  else {
    // The new status is neither MATCHING nor FIGHTING, so the next call of takeNextStep joins a
    // match again.
    race.addCurrentStage('1680002');
    race.setStatus(SpaceStatus.WAITFORFIGHT);
    PlayerManager.sync();
    return true;
  }
  return false;
}

async function finishRace(player: Player): Promise<void> {
  // Up to 20 unfinished steps pass and the 21st fails the test, so a race that gets stuck cannot
  // loop forever.
  for (let steps = 0; !(await takeNextStep(player)); steps++) expect(steps).toBeLessThan(20);
}

const diamonds = ({ page }: Player) => page.amount(ResourceType.Diamond);
const placesOf = ({ page }: Player) =>
  game.server.accounts.find(page.uid)?.matches.flatMap(({ seats }) => seats.map(({ match, place }) => [match, place]));

test('ends each race with one prize and starts the next one if a response of each type is lost', async () => {
  const player = await open();
  const before = diamonds(player);
  const { controls } = game.server;
  controls.loseNextResponse(EnMid.MID_NC_JOIN_FIVE_GROUP_RANK);
  controls.loseNextResponse(EnMid.MID_NC_SEARCH_FIVE_GROUP);
  controls.loseNextResponse(EnMid.MID_NC_RECEIVE_FIVE_GROUP_RANK_REWARD);
  await finishRace(player);
  expect(diamonds(player) - before).toBe(PRIZE_DIAMONDS);
  controls.loseNextResponse(EnMid.MID_NC_USER_SAVE_DATA);
  controls.loseNextResponse(EnMid.MID_NC_GET_ACTIVITY_RANK);
  await finishRace(player);
  expect([diamonds(player) - before, player.race.biStage]).toEqual([2 * PRIZE_DIAMONDS, 3]);
  expect(placesOf(player)?.map((seat) => seat.join())).toEqual(['1,1', '2,1']);
});

test('continues a race after the page has crashed during each step', async () => {
  let player = await open();
  const before = diamonds(player);
  while (player.race.biStage === 1) {
    // Not awaited, so the crash 5 ms later can land in the middle of the step. The awaited step on
    // the reopened page then moves the race on, which lets the loop end.
    if (player.race.status !== SpaceStatus.MATCHING) void takeNextStep(player);
    await new Promise((resolve) => setTimeout(resolve, 5));
    player.page.crash();
    player = await open();
    await takeNextStep(player);
    player.page.close();
    player = await open();
  }
  // One prize in total, however many pages the race needed.
  expect([diamonds(player) - before, placesOf(player)?.[0]]).toEqual([PRIZE_DIAMONDS, [1, 1]]);
});
