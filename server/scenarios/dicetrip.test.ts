import { expect, test } from 'vitest';
import type { ChristmasController } from '#events/dicetrip/ChristmasController';
import { ResourceType } from '#framework/ResourceDefine';
import { EnMid } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { isGranted } from '../save/applyUpload';
import { eventually } from '../testing/eventually';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { playEvents } from './playEvents';

/* Somebody travels by dice from match to match, on pages that lose answers and crash. */

const game = freshServer((server) => server.controls.setEvents([...(openEvents('43') ?? [])]));

interface Player {
  readonly page: GamePage;
  readonly rules: ChristmasController;
}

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

/** The next thing that a player does or waits for; true when a match is behind him. */
async function goOn({ page, rules: { trip } }: Player): Promise<boolean> {
  const { resData } = page.save.userData;
  if (trip.state === 'away') await trip.join(2);
  else if (trip.state === 'searching') {
    game.server.controls.forwardClock(10);
    await eventually(() => expect(trip.state).toBe('playing'));
  } else if (trip.state === 'over') {
    await trip.match.onFinished();
    return (await trip.claim()).outcome !== 'unanswered';
  } else if (await trip.loadMatch()) {
    await trip.open();
    for (let i = 0; i < 5; i++) {
      resData.setResourceByType(ResourceType.IceDice, 1);
      if (trip.record.luckyDice) trip.throwFace(6);
      else trip.throwDice();
    }
  }
  return false;
}

async function finish(player: Player): Promise<void> {
  for (let steps = 0; !(await goOn(player)); steps++) expect(steps).toBeLessThan(60);
}

const seatsOf = ({ page }: Player) =>
  game.server.accounts.find(page.uid)?.matches.flatMap(({ seats }) => seats.map(({ match, place }) => [match, place]));
/** The matches whose gift was paid. */
const paidTo = ({ page }: Player): readonly number[] => {
  const account = game.server.accounts.find(page.uid);
  return account ? [1, 2, 3].filter((match) => isGranted(account, `match:4301:${match}`)) : [];
};

test('each match ends with one gift, and the next one begins, though every kind of answer gets lost once', async () => {
  const player = await open();
  const { controls } = game.server;
  controls.loseNextAnswer(EnMid.MID_NC_JOIN_RICH_MAN);
  controls.loseNextAnswer(EnMid.MID_NC_SEARCH_RICH_MAN);
  controls.loseNextAnswer(EnMid.MID_NC_SEARCH_RICH_MAN_DATA);
  controls.loseNextAnswer(EnMid.MID_NC_RECEIVE_RICH_MAN_REWARD);
  await finish(player);
  expect(player.rules.trip.record).toMatchObject({ rewardCnt: 1, matchStatus: 0 });
  controls.loseNextAnswer(EnMid.MID_NC_USER_SAVE_DATA);
  controls.loseNextAnswer(EnMid.MID_NC_GET_ACTIVITY_RANK);
  await finish(player);
  expect(seatsOf(player)?.map((seat) => seat.join())).toEqual(['1,1', '2,1']);
  expect(paidTo(player)).toEqual([1, 2]);
});

test('a journey goes on where it was, though the page crashes in the middle of every step and is closed after it', async () => {
  let player = await open();
  for (let steps = 0; !paidTo(player).length; steps++) {
    expect(steps).toBeLessThan(60);
    if (player.rules.trip.state !== 'searching') void goOn(player);
    await new Promise((resolve) => setTimeout(resolve, 5));
    player.page.crash();
    player = await open();
    await goOn(player);
    player.page.close();
    player = await open();
  }
  expect(seatsOf(player)?.map((seat) => seat.join())).toEqual(['1,1']);
});

test('a gift that was paid as the page crashed does not keep the player from the next match', async () => {
  const player = await open();
  while (player.rules.trip.state !== 'over') await goOn(player);
  game.server.controls.loseNextAnswer(EnMid.MID_NC_RECEIVE_RICH_MAN_REWARD);
  void player.rules.trip.claim();
  await eventually(() => expect(paidTo(player)).toEqual([1]));
  player.page.crash();
  const { trip } = (await open()).rules;
  expect([trip.state, await trip.loadMatch(), trip.state]).toEqual(['over', false, 'away']);
  await trip.join(3);
  expect(trip.state).toBe('searching');
});
