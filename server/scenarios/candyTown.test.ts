import { expect, test, vi } from 'vitest';
import type { CandyController } from '#events/candy/CandyController';
import { EnMid } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { freshServer, tables } from './freshServer';
import type { GamePage } from './GamePage';

/* The way through the candy town, on pages that lose answers and crash. */

vi.setConfig({ testTimeout: 60_000 });

const [WAITING, SEARCHING, MATCHING, END] = [0, 1, 2, 3];

const game = freshServer((server) => server.controls.setEvents([...(openEvents('42') ?? [])]));

interface Player {
  readonly page: GamePage;
  readonly rules: CandyController;
  readonly data: NonNullable<CandyController['record']>;
}

async function open(): Promise<Player> {
  const page = await game.openPage();
  page.game.ClientConfigManager.override(tables);
  const { ActivityManager } = await import('#activity/ActivityManager');
  const { CandyController } = await import('#events/candy/CandyController');
  const { TimerManager } = await import('#framework/TimerManager');
  const { SDKManager } = page.game;
  Object.defineProperty(SDKManager.Pay, 'hasPay', { configurable: true, get: () => true });
  const { instance } = page.game.Entry;
  if (!instance) return expect.fail('the game has not started');
  ActivityManager.data = game.server.world.events.map((event) => ({ ...event, activityId: String(event.activityId) }));
  instance.addManager(ActivityManager);
  instance.addManager(TimerManager).setupTimer();
  page.save.userData.playerData.level = 20;
  const rules = instance.addController(CandyController);
  page.controllers.set('CandyController', rules);
  rules.gameStart();
  return {
    page,
    rules,
    get data() {
      return rules.record ?? expect.fail();
    },
  };
}

const eventually = (check: () => void): Promise<void> => vi.waitFor(check, { timeout: 20_000, interval: 10 });

/** He is in a town, and knows it. */
async function enter(player: Player): Promise<void> {
  const { rules } = player;
  // A merge with a candy asks again.
  for (let i = 0; i < 3 && player.data.matchState === WAITING; i++) await rules.town.joinMatch();
  if (player.data.matchState === SEARCHING) game.server.controls.forwardClock(10);
  await eventually(() => expect(player.data.matchState).toBe(MATCHING));
  await eventually(() => expect(rules.town.next).toBeDefined());
}

test('drives, exchanges and is paid once, though every kind of answer gets lost', async () => {
  const player = await open();
  const { rules } = player;
  const { controls } = game.server;
  for (const mid of [
    EnMid.MID_NC_JOIN_CANDY_ADVENTURE,
    EnMid.MID_NC_SEARCH_CANDY_ADVENTURE,
    EnMid.MID_NC_SEARCH_CANDY_ADVENTURE_DATA,
    EnMid.MID_NC_OCCUPY_CANDY_ADVENTURE_ROOM,
    EnMid.MID_NC_RECEIVE_CANDY_ADVENTURE_REWARD,
  ])
    controls.loseNextAnswer(mid);
  await enter(player);
  player.data.candyNum = 100;
  while (rules.town.next?.occupyUser !== '') rules.town.forward();
  const here = rules.town.forward() ?? expect.fail();
  const left = player.data.candyNum;
  expect([await rules.town.occupyRoom(here.roomId), player.data.candyNum]).toEqual(['failed', left]);
  expect([await rules.town.occupyRoom(here.roomId), player.data.candyNum]).toEqual(['done', left - here.occupyCost]);
  expect(await rules.town.occupyRoom(here.roomId)).not.toBe('done');
  player.data.candyNum = 100;
  while (rules.town.forward());
  expect([player.data.matchState, player.data.receivedFreeId.length]).toEqual([END, 7]);
  expect([await rules.town.takeReward(), player.data.matchState]).toEqual([undefined, END]);
  const prize = await rules.town.takeReward();
  expect(prize?.length).toBeGreaterThan(0);
  expect(player.data).toMatchObject({
    matchState: WAITING,
    rewardCnt: 1,
    currentBuild: 0,
    rankidList: [expect.any(Number)],
  });
  await enter(player);
  expect(player.data.rewardCnt).toBe(1);
});
