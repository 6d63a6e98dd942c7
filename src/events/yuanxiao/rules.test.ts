/*
 * Runs the event's rules against real records and tables, from earning dough on the main board to
 * playing it into dumplings and trading those for energy. A fresh event opens before each test,
 * and the helpers read its record and resources at the moment of the call. Tests set scores, dough
 * or board items directly, move time with `at` or start the next run with `begin`, then check what
 * was granted, kept or removed. The first test opens a second event of its own, because it needs
 * the main board.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { gridsWithTopItem } from '#activity/kit/board/miniBoard';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import '#board/rules/allRules';
import { newItem } from '#board/items/newItem';
import { DumplingBonusModel } from '#config/generated/models';
import { classByName, type NewClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import '#pass/passRules';
import { play } from './play';
import { FINISHED_DUMPLING, YuanXiaoController } from './YuanXiaoController';
import { YuanXiaoData } from './YuanXiaoData';

const { TangYuan, Power } = ResourceType;
let event: OpenEvent<YuanXiaoController>;
let kitchen: YuanXiaoController;
/**
 * Read anew at each call, so that a test sees the current record after `begin`; without a record
 * the test fails here.
 */
const data = () => kitchen.record ?? expect.fail();
const energy = () => event.save.resData.getResourceByType(Power);
/**
 * Resolves at once, so `play` runs through without real pauses.
 */
const noWait = { wait: async () => {} };

/** Places finished dumplings on the board. */
function lay(count: number): void {
  // The board is set up only if it isn't yet; items already in the first `count` grids are
  // replaced.
  const { board } = data();
  if (!board.gameBoard.isInit) board.initBoardData();
  for (const grid of board.gameBoard.boardGrids.slice(0, count)) grid.item = newItem(FINISHED_DUMPLING);
}

beforeEach(() => {
  event = openEvent(YuanXiaoController, { startsRules: true });
  kitchen = event.rules;
});

it('gives dough for energy on the main board: three pieces the first time, then one for 8 to 14 energy', async () => {
  // Must come before the pass controller is looked up by its name.
  await import('./register');
  const { board, stage, save, rules, at } = openEvent(YuanXiaoController, { board: true, startsRules: true });
  const pass = stage.controller(classByName('YuanxiaoPassViewController') as NewClass<BasePassCardViewController>);
  pass.gameStart();
  const held = () => save.resData.getResourceByType(TangYuan);
  board.replaceItems({ '3,4': '10111' });
  board.energy = 60;
  board.tap(board.at('3,4'));
  // This first tap yields no dough, so the count of taps starts after it.
  expect([rules.hasHadDough, held()]).toEqual([false, 0]);
  const gains: number[] = [];
  for (let tap = 1; gains.length < 4; tap++) {
    const before = held();
    board.tap(board.at('3,4'));
    // Everything but the tapped item is stopped and sold after each tap, which keeps grids free
    // for the next one.
    for (const { item } of board.grids) if (item && item.itemId !== '10111') item.stopPlaying();
    for (const grid of board.grids) if (grid.item && grid.item.itemId !== '10111') board.sell(grid);
    if (held() > before) gains.push(tap);
    // One tap for the first gain and at most 14 for each of the three others make 43. The check
    // also ends the loop if no more dough comes.
    expect(tap).toBeLessThanOrEqual(1 + 3 * 14);
  }
  // Four gains of 3 + 1 + 1 + 1 pieces make 6, while the pass stands at 4.
  expect([gains[0], held(), pass.passCardValue]).toEqual([1, 6, 4]);
  await at(49);
  board.tap(board.at('3,4'));
  expect([held(), pass.passCardValue]).toEqual([0, 4]);
});

describe('the milestones', () => {
  let counts: readonly DumplingBonusModel[];
  beforeEach(() => {
    // Vitest runs a `describe` body while it collects tests, before `openEvent`; this hook runs
    // after the outer one.
    counts = DumplingBonusModel.modelsArray;
  });
  const amounts = () => kitchen.milestones.row.map(({ dumplingNum }) => dumplingNum);

  it('show the reached one and the next ones, without an end', () => {
    const numbers = counts.map(({ dumplingNum }) => dumplingNum);
    expect(amounts()).toEqual(numbers.slice(0, 6));
    data().dumplingMadeScore = numbers[2] ?? 0;
    const [before = 0, last = 0] = numbers.slice(-2);
    // The reached milestone stays first, and past the table the last step is repeated: 20 and 26
    // at the end would be followed by 32.
    expect(amounts()).toEqual([...numbers.slice(2), 2 * last - before]);
    data().dumplingMadeScore = 1000;
    expect(amounts()).toHaveLength(6);
    expect(kitchen.milestones.goal?.dumplingNum).toBeGreaterThan(1000);
  });

  it('grant the highest reached one, and subtract only its dumplings', () => {
    const third = counts[2] ?? expect.fail();
    const before = energy();
    expect([kitchen.exchange(), energy()]).toEqual([[], before]);
    data().dumplingMadeScore = third.dumplingNum;
    expect(kitchen.exchange()).toHaveLength(1);
    // Only the third row's reward arrives, not the sum of the first three.
    expect([energy() - before, data().dumplingMadeScore]).toEqual([third.rewardCount, 0]);
    const [fifth, sixth] = [counts[4] ?? expect.fail(), counts[5] ?? expect.fail()];
    // Makes sure that dumplings are left over below; otherwise subtracting and resetting to 0
    // would look the same.
    expect(sixth.dumplingNum - fifth.dumplingNum).toBeGreaterThan(1);
    data().dumplingMadeScore = sixth.dumplingNum - 1;
    kitchen.exchange();
    expect(data().dumplingMadeScore).toBe(sixth.dumplingNum - 1 - fifth.dumplingNum);
  });
});

describe('an event run', () => {
  it('starts without dough on a new board, but remembers a player who knows the event', () => {
    Object.assign(data(), { participate: true, accumulateStuffOutputScore: 1, dumplingMadeScore: 1 });
    event.save.resData.setResourceByType(TangYuan, 12);
    lay(2);
    // Score, dough and board start over, whereas `participate` and the knowledge of dough carry
    // over.
    event.begin(2);
    expect([kitchen.dough, data().dumplingMadeScore, data().board.gameBoard.isInit]).toEqual([0, 0, false]);
    expect([data().activityId, kitchen.isParticipated, kitchen.hasHadDough]).toEqual(['2', true, true]);
    expect(data().stuffTragetScore).toBeGreaterThanOrEqual(8);
  });

  it('removes dough when play ends, but keeps bought dough that arrives later for the next event run', async () => {
    event.save.resData.setResourceByType(TangYuan, 12);
    await event.at(49);
    expect(kitchen.dough).toBe(0);
    // Set after the removal at 49, so neither the later times nor the new run may take it.
    event.save.resData.setResourceByType(TangYuan, 30);
    await event.at(50);
    await event.at(73);
    event.begin(2);
    expect(kitchen.dough).toBe(30);
  });

  it('grants unclaimed energy once if the player returns a week later', async () => {
    const before = energy();
    // One dumpling in the score and one on the board count together, hence the reward for 2.
    data().dumplingMadeScore = 1;
    lay(1);
    await event.at(49);
    expect([kitchen.hasUnclaimedEnergy, kitchen.reward, energy()]).toEqual([true, counts(2), before]);
    // 216 is 167 after 49, about a week in hours. The energy arrives and the finished dumpling
    // leaves the board.
    await event.at(24 * 9);
    expect([energy() - before, gridsWithTopItem(data().board, FINISHED_DUMPLING)]).toEqual([counts(2), []]);
    // A new run must not grant the same reward again.
    event.begin(2);
    expect(energy() - before).toBe(counts(2));
  });

  // Needs a row for exactly `made` dumplings; without one it gives undefined, and the comparisons
  // fail.
  const counts = (made: number) => DumplingBonusModel.modelsArray.find((row) => row.dumplingNum === made)?.rewardCount;
});

it.each([
  [23 + 3, 1, 2],
  [155 + 3, 6, 8],
])('makes from %i pieces of dough %i to %i finished dumplings', async (dough, least, most) => {
  event.save.resData.setResourceByType(TangYuan, dough);
  const { dumplings = 0 } = await play(noWait);
  expect(dumplings).toBeGreaterThanOrEqual(least);
  expect(dumplings).toBeLessThanOrEqual(most);
  // Play goes on until the remaining dough no longer pays for another piece.
  expect(kitchen.dough).toBeLessThan(kitchen.price);
});

it('loads the same record that was saved', () => {
  lay(3);
  Object.assign(data(), { dumplingMadeScore: 4, participate: true });
  const again = new YuanXiaoData().deserialization(data().serialization());
  // The board is compared through its three finished dumplings, so its items must survive the
  // round trip too.
  expect([again.dumplingMadeScore, again.participate, gridsWithTopItem(again.board, FINISHED_DUMPLING).length]).toEqual(
    [4, true, 3],
  );
});
