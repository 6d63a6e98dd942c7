/*
 * Plays matches through the game's own controllers against one test server and compares the page's
 * candies, diamonds and town with what the server has recorded. A test opens a player, enters a
 * match, sets the candies to 100, drives to a building without an occupant and buys its gift.
 * Around these steps it breaks a response, the connection or the page. Progress is uploaded before
 * a page goes away, because the player's next page starts from the save on the server.
 */
import { expect, test } from 'vitest';
import { resourceOfReward } from '#common/rewards/rewardKinds';
import { mergeRewardItems } from '#common/rewards/rewardLists';
import type { CandyController } from '#events/candy/CandyController';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnMid } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { GameTables } from '../GameTables';
import { findLetter } from '../social/letters';
import { eventually } from '../testing/eventually';
import { cutAfterGrant } from './cutAfterGrant';
import { freshServer, tables } from './freshServer';
import type { GamePage } from './GamePage';
import { playEvents } from './playEvents';

/* The candy town event on pages that lose responses and crash. */

const [WAITING, SEARCHING, MATCHING, END] = [0, 1, 2, 3];
const DAY = 86_400;

const game = freshServer((server) => server.controls.setEvents([...(openEvents('42') ?? [])]));

interface Player {
  readonly page: GamePage;
  readonly rules: CandyController;
  /**
   * A getter in `open`, so each read takes the controller's current record and fails the test if
   * there is none.
   */
  readonly data: NonNullable<CandyController['record']>;
}

async function open(): Promise<Player> {
  const page = await game.openPage();
  page.game.ClientConfigManager.override(tables);
  const { CandyController } = await import('#events/candy/CandyController');
  const instance = await playEvents(page, game.server);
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

/** Joins a match and waits until its town is loaded. */
async function enter(player: Player): Promise<void> {
  const { rules } = player;
  // If the player could not join, the game tries again later. The test does the same.
  for (let i = 0; i < 3 && player.data.matchState === WAITING; i++) await rules.town.joinMatch();
  // Moves the server's clock by 10 seconds so that the search can end without real waiting. A
  // match that has already begun needs no jump.
  if (player.data.matchState === SEARCHING) game.server.controls.forwardClock(10);
  await eventually(() => expect(player.data.matchState).toBe(MATCHING));
  await eventually(() => expect(rules.town.nextBuilding).toBeDefined());
}

test('drives, buys a gift and claims the prize once if a response of each type is lost', async () => {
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
    controls.loseNextResponse(mid);
  await enter(player);
  player.data.candyNum = 100;
  while (rules.town.nextBuilding?.occupyUser !== '') rules.town.forward();
  const here = rules.town.forward() ?? expect.fail();
  const left = player.data.candyNum;
  // The second tap must also answer `done`, but take nothing. If 60 candies are left and the price
  // is 32, both rounds expect 28.
  for (let tap = 0; tap < 2; tap++)
    expect([await rules.town.occupyRoom(here.roomId), player.data.candyNum]).toEqual(['done', left - here.occupyCost]);
  player.data.candyNum = 100;
  while (rules.town.forward());
  expect([player.data.matchState, player.data.receivedFreeId.length]).toEqual([END, 7]);
  const diamonds = player.page.amount(ResourceType.Diamond);
  expect(await rules.town.takeReward()).toBeDefined();
  expect(player.page.amount(ResourceType.Diamond)).toBeGreaterThan(diamonds);
  expect(player.data).toMatchObject({ matchState: WAITING, currentBuild: 0, rewardCnt: 1 });
  await enter(player);
});

test('takes the price and gives the building, or neither, if the page crashes', async () => {
  // `crashDuring` replaces this variable. The steps and checks read it when they run, so after a
  // crash they use the new page.
  let player = await open();
  /**
   * Starts a step and crashes the page soon afterwards. The server may have handled the step's request or not, so the
   * next page must find out.
   */
  const crashDuring = async (step: () => unknown) => {
    // Stores the candies and the position first. Otherwise the next page would start from older
    // progress, and the price could not be checked.
    await player.page.game.PlayerManager.upload();
    void step();
    await new Promise((resolve) => setTimeout(resolve, 8));
    player.page.crash();
    player = await open();
    await player.page.game.PlayerManager.upload();
    await player.rules.town.refreshMathData();
  };
  await enter(player);
  player.data.candyNum = 100;
  while (player.rules.town.nextBuilding?.occupyUser !== '') player.rules.town.forward();
  const { roomId, occupyCost, bigReward } = player.rules.town.forward() ?? expect.fail();
  const before = player.data.candyNum;
  await crashDuring(() => player.rules.town.occupyRoom(roomId));
  // The server's view of the building decides which result is right. With 50 candies before and a
  // price of 32, the page must have 18 if the gift is held and 50 if not.
  const isHeld = player.rules.town.building(roomId)?.occupyUser === player.page.uid;
  expect([player.data.currentBuild, player.data.candyNum]).toEqual([roomId, before - (isHeld ? occupyCost : 0)]);

  player.data.candyNum = 100;
  while (player.rules.town.forward());
  // Measured after the purchase, because the gift is granted together with the prize and belongs
  // to the expected gain.
  const diamonds = player.page.amount(ResourceType.Diamond);
  await crashDuring(() => player.rules.town.takeReward());
  // If the claim was not handled before the crash, the match is still at its end and the player
  // claims now. Otherwise the new page has already left that state.
  if (player.data.matchState === END) await player.rules.town.takeReward();
  expect(player.data.matchState).toBe(WAITING);
  const place = game.server.accounts.find(player.page.uid)?.matches[0]?.seats[0]?.place;
  // The prize depends on the place in the match: place 2 gives the id 1242042. An id without a
  // bundle adds nothing.
  const due = [`124204${place}`, isHeld ? bigReward : ''].flatMap((id) => new GameTables().bundle(id) ?? []);
  const paid = due.filter(({ type }) => resourceOfReward(type) === ResourceType.Diamond);
  expect(player.page.amount(ResourceType.Diamond) - diamonds).toBe(paid.reduce((sum, { amount }) => sum + amount, 0));
});

test('takes the price once if the connection is lost before the response arrives', async () => {
  const player = await open();
  await enter(player);
  player.data.candyNum = 100;
  while (player.rules.town.nextBuilding?.occupyUser !== '') player.rules.town.forward();
  const { roomId, occupyCost } = player.rules.town.forward() ?? expect.fail();
  const before = player.data.candyNum;
  const occupy = () => player.rules.town.occupyRoom(roomId);
  // The connection breaks after the server has granted the gift. The second call repeats the same
  // purchase and must not take the price again.
  await cutAfterGrant(game.server, player.page, EnMid.MID_NC_OCCUPY_CANDY_ADVENTURE_ROOM, occupy);
  await occupy();
  await player.rules.town.refreshMathData();
  expect(player.rules.town.building(roomId)?.occupyUser).toBe(player.page.uid);
  expect(player.data.candyNum).toBe(before - occupyCost);
});

async function claimMailedPrizes(): Promise<void> {
  const { MailViewController } = await import('#social/mail/MailViewController');
  const mails = new MailViewController();
  mails.init();
  mails.deserialization();
  await mails.updateMail();
  await mails.claimMails(mails.mailDatas.filter(({ title }) => title === findLetter('match')?.title));
}

const LONG_AWAY = 30 * DAY;

// The last column says how far the player gets: `unfinished` stops after the purchase, `finished`
// drives to the end, and `claimed` also sends a claim whose response is lost. The first row is
// away for 259,260 seconds, three days and a minute.
test.each([
  ['before the event has disappeared', 3 * DAY + 60, 'unfinished'],
  ['after the event has disappeared', LONG_AWAY, 'unfinished'],
  ['after the event has disappeared, with a finished match', LONG_AWAY, 'finished'],
  ['after the event has disappeared, with a claim without a response', LONG_AWAY, 'claimed'],
])('grants a bought gift once to a player who returns %s', async (_, away, match) => {
  const player = await open();
  await enter(player);
  // So much energy that it is not restored over time.
  player.page.save.userResData.setResourceByType(ResourceType.Power, 900);
  player.data.candyNum = 100;
  while (player.rules.town.nextBuilding?.occupyUser !== '') player.rules.town.forward();
  const here = player.rules.town.forward() ?? expect.fail();
  const { candyNum } = player.data;
  expect(await player.rules.town.occupyRoom(here.roomId)).toBe('done');
  expect(player.data.candyNum).toBe(candyNum - here.occupyCost);
  player.data.candyNum = 100;
  while (match !== 'unfinished' && player.rules.town.forward());
  await player.page.game.PlayerManager.upload();
  const seat = () => game.server.accounts.find(player.page.uid)?.matches[0]?.seats[0];
  const prize = match === 'unfinished' ? '' : `124204${seat()?.place}`;
  const rewards = [here.bigReward, prize].flatMap((id) => new GameTables().bundle(id) ?? []);
  // Adds up equal rewards of gift and prize. If they give 10 and 50 energy, one entry of 60 is
  // compared. Two separate entries would each expect too small a total.
  const amounts = mergeRewardItems(rewards);
  // Keeps the order of `amounts`, so that the results of two calls can be compared by index.
  // Rewards that are not resources are counted among the unclaimed items.
  const heldBy = ({ page }: Player) =>
    amounts.map(({ type, itemId }) => {
      const resource = resourceOfReward(type);
      const { unclaimedItemData } = page.save.userData.unclaimedData;
      return resource === undefined ? unclaimedItemData.countOf(itemId) : page.amount(resource);
    });
  const before = heldBy(player);
  if (match === 'claimed') {
    game.server.controls.loseNextResponse(EnMid.MID_NC_RECEIVE_CANDY_ADVENTURE_REWARD);
    void player.rules.town.takeReward();
    // The purchase has left one claim in the account, so two mean that the prize is stored as
    // well. The page must not crash earlier.
    await eventually(() => expect(game.server.accounts.find(player.page.uid)?.claimed).toHaveLength(2));
    player.page.crash();
  } else player.page.close();
  game.server.controls.forwardClock(away);
  // The first visit must bring the rewards. The second must find the same totals, not another
  // grant.
  for (let visit = 0; visit < 2; visit++) {
    const later = await open();
    await claimMailedPrizes();
    await later.page.game.PlayerManager.upload();
    expect(later.data).toMatchObject({ rewardCnt: 0, rankidList: [] });
    expect(heldBy(later)).toEqual(amounts.map(({ amount }, i) => (before[i] ?? 0) + amount));
    later.page.close();
  }
});
