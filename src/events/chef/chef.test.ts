/*
 * Checks the cooking contest through its public rules, from energy spent on the main board to the
 * rewards paid out at the end. The event is opened anew before each test, and the helpers read and
 * change the save through that shared `event`. Tests then move time on with `event.at()` or start
 * another run with `event.begin(2)`, and compare what the save holds. Many of them call
 * `visitKitchen()` first, because energy spent before the first visit does not count.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { MachineState, MachineType } from '#board/items/ItemDefine';
import { newItem } from '#board/items/newItem';
import { BoardController } from '#board/registry/BoardController';
import { ChefLimitedRewardModel, PowerRelationshipModel } from '#config/generated/models';
import { fillTable } from '#data/testing/testTables';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { ChefController } from './ChefController';
import { ChefData } from './ChefData';
import { ChefPowerViewController } from './ChefPowerViewController';
import './register';

const { Power, ChefPower, Star, Diamond } = ResourceType;

/**
 * Replaced before each test, so the helpers below read it when they are called and keep nothing
 * from an earlier test.
 */
let event: OpenEvent<ChefController>;
const held = (type: ResourceType) => event.save.resData.getResourceByType(type);
const record = () => event.rules.userChefData ?? expect.fail();
/**
 * Refills the energy to 1000 before spending, so that a second call in the same test does not
 * depend on what the first one left.
 */
const spend = (energy: number) => {
  event.save.resData.setResourceByType(Power, 1000);
  event.save.resData.minusResource(Power, energy);
};
/**
 * Entering and leaving is enough to count as a visit. The tests then go on as if the player were
 * back on the main board.
 */
const visitKitchen = () => {
  BoardController.enterBoard(BoardType.CHEF);
  BoardController.exitBoard(BoardType.CHEF);
};

beforeEach(() => {
  event = openEvent(ChefController, { startsRules: true });
});

describe('energy spent on the main board', () => {
  beforeEach(() => {
    // The rows are out of order on purpose: the tests expect the tiers by rising `mainBoardPower`,
    // a, b, c, and expect the row with 0 to be passed over.
    fillTable(PowerRelationshipModel, [
      { id: 'c', mainBoardPower: 30, deputyBoardPower: 12, cycleOrNot: 1 },
      { id: 'a', mainBoardPower: 10, deputyBoardPower: 5 },
      { id: 'none', mainBoardPower: 0, deputyBoardPower: 99 },
      { id: 'b', mainBoardPower: 20, deputyBoardPower: 8 },
    ]);
    // The outer `beforeEach` has already opened the event, so another run and its exchange are
    // begun now that these rows are in the table.
    event.begin(2);
    event.rules.exchange.begin();
  });

  it('counts from the first visit to the kitchen on', () => {
    spend(50);
    expect([held(ChefPower), record().powerConsume]).toEqual([100, 0]);
    visitKitchen();
    // Spending 10 fills tier a exactly, which adds 5 to the initial 100 and makes b the next tier.
    spend(10);
    expect([held(ChefPower), record().exchangeId]).toEqual([105, 'b']);
  });

  it('fills several tiers at once, and then repeats the last one', () => {
    visitKitchen();
    // 65 pays for a, b and c (10 + 20 + 30) and leaves 5. The power grows by 5 + 8 + 12 = 25.
    spend(65);
    expect([held(ChefPower), record().powerConsume, record().exchangeId]).toEqual([125, 5, 'c']);
    // The 5 left over and these 55 make 60, which fills the repeating tier c twice: 125 + 2 * 12 =
    // 149.
    spend(55);
    expect([held(ChefPower), record().powerConsume]).toEqual([149, 0]);
  });

  it('continues with the first tier if the tables no longer have the saved one', () => {
    visitKitchen();
    record().exchangeId = 'gone';
    spend(10);
    expect([held(ChefPower), record().exchangeId]).toEqual([105, 'b']);
  });
});

describe('power that is left at the end', () => {
  // Leaves the given power in the save after a visit, then moves time to the end of the contest at
  // 48 hours.
  const leave = async (power: number, hours = 48) => {
    visitKitchen();
    event.save.resData.setResourceByType(ChefPower, power);
    await event.at(hours);
  };

  it.each([
    [0, 0],
    [1, 1],
    [7, 2],
  ])('of %i becomes %i stars, once', async (power, stars) => {
    await leave(power);
    const before = held(Star);
    // The second claim must add nothing, so the difference below is that of a single claim.
    event.rules.claimStars();
    event.rules.claimStars();
    expect(held(Star) - before).toBe(stars);
  });

  it('is kept until the next contest if the player was away. The new contest starts with 100 power', () => {
    visitKitchen();
    event.save.resData.setResourceByType(ChefPower, 31);
    // The next run begins without a claim, so the stars for the 31 power must survive next to the
    // 100 power of the new run.
    event.begin(2);
    event.rules.gameStart();
    expect([record().activityId, held(ChefPower), event.rules.unclaimedStars]).toEqual(['2', 100, 7]);
  });

  it('includes power that was bought as the contest ended', async () => {
    const shop = event.stage.controller(ChefPowerViewController);
    event.save.resData.setResourceByType(Diamond, 100);
    await leave(0);
    // The purchase comes after the end and starts from 0 power, so the bought amount is all that
    // can be left to exchange.
    shop.buy(undefined);
    expect(event.rules.unexchangedPower).toBe(shop.amount);
  });

  it('gives no stars if the player was never in the kitchen', async () => {
    await event.at(48);
    expect(event.rules.unclaimedStars).toBe(0);
  });
});

it('grants the rewards of timed orders once if the contest ends while they are open', async () => {
  visitKitchen();
  const { run } = event.rules;
  run.startWaiting();
  await event.at(47.9);
  run.startRound('byTap');
  // Sets the completed orders to what the first reward asks for, so that a reward is due when the
  // contest ends.
  record().timedRuns.taskCompleteTimes = ChefLimitedRewardModel.modelsArray[0]?.order ?? 0;
  const before = held(Diamond);
  await event.at(48);
  const paid = held(Diamond) - before;
  // Starting the game again is a second chance to pay. The total must stay at `paid`, and `paid >
  // 0` makes sure that there was a reward to repeat.
  event.rules.gameStart();
  expect([paid > 0, held(Diamond) - before, run.isOpen, run.needsSettling]).toEqual([true, paid, false, false]);
});

it('keeps all items of the kitchen after a reload, and removes them for a new contest', () => {
  const { boardData } = record();
  boardData.initBoardData();
  const oven = boardData.getMachineData(MachineType.OVEN);
  const thing = newItem('10001') ?? expect.fail();
  oven.putItem(thing);
  record().unclaimedItemData.addItem('10002', 2);
  record().timedRuns.taskLoadTime = 5;
  // A round trip through the serialized form stands for the reload, so a field that is missing
  // from either direction shows up here.
  const again = new ChefData().deserialization(record().serialization());
  expect(again.boardData.getMachineData(MachineType.OVEN)).toMatchObject({
    state: MachineState.NORMAL,
    firstItem: { itemId: '10001' },
  });
  expect([again.unclaimedItemData.countOf('10002'), again.timedRuns.taskLoadTime]).toEqual([2, 5]);
  event.begin(2);
  expect([record().boardData.machineDatas, record().unclaimedItemData.count, record().timedRuns.taskLoadTime]).toEqual([
    [],
    0,
    0,
  ]);
});
