/*
 * Drives `BingoController` through an opened test event and checks how coins, symbol lists, row
 * counts and rewards change together. `beforeEach` replaces the shared `event` and `bingo`, and
 * the helpers read them at the time of the call. Most tests set the coin balance first, because a
 * card costs 8 coins, and then compare what the draws return with the saved record.
 */
import { beforeEach, describe, expect, it, test } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { giveResourceToEvent } from '#board/boardMoments';
import { BingocycleModel, BingoRewardModel } from '#config/generated/models';
import { ZERO } from '#engine/math';
import { classByName, type NewClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import '#pass/passRules';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { BingoController } from './BingoController';
import { BingoData, BingoResType } from './BingoData';

const { BingoCoin, Power } = ResourceType;
const { Seven, Crown, Diamond, Gold } = BingoResType;
let event: OpenEvent<BingoController>;
let bingo: BingoController;
/**
 * Reads the record anew at each call, and fails the test at once if there is none.
 */
const data = () => bingo.record ?? expect.fail();
const held = (type: ResourceType) => event.save.resData.getResourceByType(type);

beforeEach(() => {
  event = openEvent(BingoController);
  bingo = event.rules;
});

it('brings a ticket for energy spent on the main board. The ticket gives coins and points of the pass', async () => {
  // Loaded before the event opens, so that the registrations of the event exist when its board and
  // rules start.
  await import('./register');
  const { board, stage, save, rules, at } = openEvent(BingoController, { board: true, startsRules: true });
  const pass = stage.controller(classByName('BingoPassCardViewController') as NewClass<BasePassCardViewController>);
  pass.gameStart();
  board.replaceItems({ '3,4': '10111' });
  board.energy = 30;
  const tickets = () => board.grids.filter(({ item }) => item?.itemId === '10325');
  for (let tap = 0; !tickets().length; tap++) {
    // Checked before each tap, so at most 14 taps (0 to 13) may pass without a ticket.
    expect(tap).toBeLessThanOrEqual(13);
    board.tap(board.at('3,4'));
  }
  const coins = () => save.resData.getResourceByType(BingoCoin);
  // Yields undefined if the ticket produces nothing, otherwise the answer to the request to grant
  // what it produced.
  const use = () => {
    const [ticket = expect.fail()] = tickets();
    board.touch.selectBoardGrid(ticket);
    const { resourceInfo } = board.touch.boardGridItemBorn(ticket);
    return resourceInfo && giveResourceToEvent.ask(resourceInfo, ZERO);
  };
  // `coins()` is evaluated before `use()`, so 8 is the balance before the ticket pays its 1 to 3
  // coins.
  expect([coins(), use()]).toEqual([8, true]);
  expect([1, 2, 3]).toContain(coins() - 8);
  expect(pass.passCardValue).toBe(coins() - 8);
  await at(49);
  // At 49 the rules bring no further ticket, but one that is still on the board pays. At 73 it no
  // longer does.
  expect([rules.tryExtraBornItem(BoardType.MAIN), use()]).toEqual([undefined, true]);
  await at(73);
  expect(use()).toBeUndefined();
});

describe('a draw', () => {
  beforeEach(() => event.save.resData.setResourceByType(BingoCoin, 800));

  it('uses the symbols of one list after the other, also after a reload', () => {
    const lists = BingocycleModel.modelsArray.map(({ type }) => type.join());
    const drawn: BingoResType[] = [];
    for (let i = 0; i < 24; i++) {
      drawn.push(bingo.draw()?.symbol ?? expect.fail());
      // Passes the record through its saved form after each card, so the position in the list must
      // survive saving.
      data().deserialization(data().serialization());
    }
    // The 24 cards are two whole lists of 12. Each half must equal a configured list in its exact
    // order.
    expect(lists).toContain(drawn.slice(0, 12).join());
    expect(lists).toContain(drawn.slice(12).join());
    expect(held(BingoCoin)).toBe(800 - 24 * 8);
  });

  it('grants the reward of a full row at once, and empties the row', () => {
    data().setCount(Crown, 4);
    const { id } = BingocycleModel.modelsArray.find(({ type }) => type[4] === Crown) ?? expect.fail();
    // `curCycleNum` is the index of the symbol drawn last. From 3, the next draw takes index 4, a
    // Crown, which raises the count from 4 to 5 and fills the row.
    Object.assign(data(), { curCycleId: id, curCycleNum: 3 });
    const energy = held(Power);
    const rewardBundle = BingoRewardModel.modelsArray.find(({ type }) => type === Crown)?.rewards;
    expect(bingo.draw()).toEqual({ symbol: Crown, rewardBundle });
    expect([held(Power) - energy, data().countOf(Crown)]).toEqual([50, 0]);
    expect(bingo.latestRewards.entries.map(({ id: won }) => won)).toEqual([rewardBundle]);
  });

  it.each([
    ['no longer exists', () => Object.assign(data(), { curCycleId: '7', curCycleNum: 3 })],
    ['was never drawn', () => {}],
  ])('starts a new list if the saved one %s', (_, lose) => {
    // In both cases the saved id matches no list. Index 0 afterwards means that the first symbol
    // of a new list was drawn; continuing from 3 would give 4.
    lose();
    bingo.draw();
    expect(data().curCycleNum).toBe(0);
  });

  it('spends no coins if no list has symbols', () => {
    // Keeps each row with its original symbols, because the config table is shared and later tests
    // need it restored.
    const lists = BingocycleModel.modelsArray.map((row) => [row, row.type] as const);
    for (const [row] of lists) row.type = [];
    expect([bingo.draw(), bingo.drawMany(), held(BingoCoin)]).toEqual([undefined, [], 800]);
    for (const [row, type] of lists) row.type = type;
  });
});

// With 79 coins one card is affordable, but `drawMany()` needs the full 80 for ten cards and draws
// none rather than nine.
test.each([
  [7, 0, 0],
  [79, 1, 0],
  [80, 1, 10],
])('with %i coins, draw() scratches %i cards and drawMany() scratches %i', (coins, one, many) => {
  event.save.resData.setResourceByType(BingoCoin, coins);
  expect(bingo.drawMany()).toHaveLength(many);
  // Sets the balance again, because `drawMany()` may have spent it.
  event.save.resData.setResourceByType(BingoCoin, coins);
  expect(bingo.draw() ? 1 : 0).toBe(one);
});

it('fills a row with the first four cards, and the row of sevens within 33 cards', () => {
  for (let run = 1; run < 20; run++) {
    // Has to come before the coins are set, since the start of a run resets them to 8.
    event.begin(run + 1);
    event.save.resData.setResourceByType(BingoCoin, 33 * 8);
    const draws = Array.from({ length: 33 }, () => bingo.draw() ?? expect.fail());
    // Lists the symbols whose row was filled within the first `count` cards. Only a draw that
    // completes a row carries a `rewardBundle`.
    const won = (count: number) =>
      draws.slice(0, count).flatMap(({ symbol, rewardBundle }) => (rewardBundle ? symbol : []));
    // Both lists must match exactly: one Gold row after four cards, and the row of sevens once,
    // not twice, in 33.
    expect([won(4), won(33).filter((symbol) => symbol === Seven)]).toEqual([[Gold], [Seven]]);
    expect(won(33).length).toBeGreaterThanOrEqual(6);
    expect(won(33)).toContain(Diamond);
  }
});

it('starts each event run with the coins for one card', () => {
  event.save.resData.setResourceByType(BingoCoin, 50);
  data().setCount(Gold, 2);
  bingo.draw();
  event.begin(2);
  // The 42 coins left after the draw don't carry over, and neither do the count of Gold and the
  // current list.
  expect([held(BingoCoin), data().activityId, data().countOf(Gold), data().curCycleId]).toEqual([8, '2', 0, '']);
  expect(data().tragetScore).toBeGreaterThanOrEqual(7);
  expect(new BingoData().deserialization(data().serialization())).toEqual(data());
});
