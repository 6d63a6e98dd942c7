/*
 * Checks the rules of the event without its page, from the first item in the bag to the gifts left
 * at the end and the saved record. The helpers call the rules directly or write to the record, for
 * example to end a countdown, and the tests then compare the record with the rewards. Hours given
 * to `event.at` count from the start of the event, and play is over by hour 49.
 */
import { beforeEach, describe, expect, it, test } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { boardWithoutPage } from '#activity/testing/playMiniBoard';
import '#board/rules/allRules';
import { getFestivalItems } from '#board/items/festivalItems';
import { newItem } from '#board/items/newItem';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { BornResult } from '#board/rules/BornResult';
import { MergeResult } from '#board/rules/MergeResult';
import { ZERO } from '#engine/math';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { make } from '#schema/codec';
import { EnPayPointType, PayOrderSchema } from '#schema/pb';
import { orderDelivered } from '#store/delivery/paidMoments';
import { MidAtumnBubbleGiftController } from './MidAtumnBubbleGiftController';
import { MidAutumnController } from './MidAutumnController';
import { MidAutumnData } from './MidAutumnData';
import { play } from './play';

/**
 * A merge into the first one counts for the bag. A merge into the second one does not, unless the
 * test option is on.
 */
const [GOOD, PLAIN] = ['10003', '10002'] as const;
let event: OpenEvent<MidAutumnController>;
let rules: MidAutumnController;
const data = () => rules.record ?? expect.fail();
const light = (level: number) => getFestivalItems()[level - 1]?.id ?? expect.fail();
const energy = () => event.save.resData.getResourceByType(ResourceType.Power);
const merged = (id: string) => rules.countMerge(MergeResult.success.setNextItemId(id), ZERO);
/**
 * Lays the items from index 5 on, so that the first one is at `boardGrids[5]`. Replaces what is in
 * these cells and leaves the others as they are.
 */
const lay = (...ids: readonly string[]) => {
  const { gameBoard } = data().board;
  if (!gameBoard.isInit) data().board.initBoardData();
  ids.forEach((id, i) => {
    const grid = gameBoard.boardGrids[i + 5];
    if (grid) grid.item = newItem(id);
  });
};

beforeEach(() => {
  event = openEvent(MidAutumnController, { startsRules: true });
  rules = event.rules;
});

describe('the bag', () => {
  it('starts with one item, and gets one with the first merge that counts', () => {
    expect([data().bag.firstItemId, data().bag.count]).toEqual([light(1), 1]);
    merged(PLAIN);
    expect(data().bag.count).toBe(1);
    merged(GOOD);
    expect(data().bag.count).toBe(2);
    // The counter starts at 0, so the first merge that counts gives an item at once and sets a new
    // number of merges, at least 6.
    expect(data().nextMergeCount).toBeGreaterThanOrEqual(6);
  });

  it('counts merges and items produced with double energy, but gets an item only after a merge', () => {
    data().nextMergeCount = 3;
    const result = BornResult.success.setBornItem(newItem(GOOD));
    result.producerId = '10111';
    rules.countProduction(result);
    expect(data().nextMergeCount).toBe(3);
    PrefUtils.setBool(BoardFuncHelper.doubleBetPrefKeyFrom(ResourceType.Power), true);
    for (let i = 0; i < 5; i++) rules.countProduction(result);
    // Five items against a count of 3: it stops at 0 and does not become negative. The item comes
    // with the merge below.
    expect([data().nextMergeCount, data().bag.count]).toEqual([0, 1]);
    merged(GOOD);
    expect(data().bag.count).toBe(2);
  });

  it('gets an item with each merge while the test option is on', () => {
    rules.addMiniBoardScore();
    merged(PLAIN);
    merged(PLAIN);
    rules.addMiniBoardScore();
    merged(PLAIN);
    expect(data().bag.count).toBe(3);
  });

  it('gets nothing after play has ended, or below the required level', async () => {
    event.save.playerData.level = 9;
    merged(GOOD);
    event.save.playerData.level = 20;
    await event.at(49);
    merged(GOOD);
    expect(data().bag.count).toBe(1);
  });
});

it('grants the reward when the top item is removed from the board', () => {
  lay(light(10));
  const before = energy();
  const grid = data().board.gameBoard.boardGrids[5] ?? expect.fail();
  expect(rules.handIn(grid)).toHaveLength(3);
  expect([energy() - before, data().getRewardCount, grid.isEmpty]).toEqual([150, 1, true]);
  expect([rules.handIn(grid), data().getRewardCount]).toEqual([[], 1]);
});

describe('the firecracker', () => {
  const cracker = () => rules.firecracker;
  const burnt = () => {
    data().bangerBoomOverTime = TickManager.timestamp;
  };
  const grids = () => data().board.gameBoard.boardGrids;
  const burst = () => {
    burnt();
    return cracker().burst(boardWithoutPage(rules), ZERO);
  };

  it('bursts after its countdown, four times in each stage', () => {
    cracker().startFirst();
    const early = cracker().burst(boardWithoutPage(rules), ZERO);
    expect([cracker().isBurning, early]).toEqual([true, undefined]);
    const ids = Array.from({ length: 4 }, () => {
      const id = burst()?.row.id;
      for (const grid of grids()) grid.clearItem();
      return id;
    });
    expect(new Set(ids).size).toBe(4);
    // The elements are evaluated from left to right. The -1 has to be read before `burst`, which
    // overwrites it with the current time.
    expect([cracker().exists, data().bangerBoomOverTime, burst()]).toEqual([false, -1, undefined]);
  });

  it('places all its items, with frozen ones only if there are none yet, and waits for enough empty cells', () => {
    cracker().startFirst();
    const count = () => [grids().filter(({ isSealed }) => isSealed).length, grids().filter(({ item }) => item).length];
    expect([burst()?.hasSealedItems, count()]).toEqual([true, [2, 7]]);
    // The frozen items of the first burst are still there, so the second one adds three items and
    // none of them is frozen: 7 become 10.
    expect([burst()?.hasSealedItems, count()]).toEqual([false, [2, 10]]);
    // At most seven cells stay empty, too few for the third burst. It returns nothing and the
    // firecracker stays "0_2".
    for (const grid of grids().slice(7)) grid.item ??= newItem(light(1));
    expect([burst(), data().curBangerIdentity]).toEqual([undefined, '0_2']);
  });

  // The columns are the title, the number of top items handed in before, the firecracker that
  // hangs, and the one expected afterwards. From "0_2" the next is "1_0", so "0_3" is skipped.
  test.each([
    ['with the first firecracker of the next stage', 0, '0_2', '1_0'],
    ['without a change if a burst has already started it', 0, '1_0', '1_0'],
    ['with the next firecracker of the last stage', 5, '5_3', '6_0'],
  ])('continues %s after the top item was handed in', (_, completions, hangs, next) => {
    Object.assign(data(), { getRewardCount: completions, curBangerIdentity: hangs, bangerBoomOverTime: 1 });
    lay(light(10));
    rules.handIn(data().board.gameBoard.boardGrids[5] ?? expect.fail());
    expect(data().curBangerIdentity).toBe(next);
  });

  it('loses 30 seconds of its countdown with a flame', () => {
    cracker().startFirst();
    const before = cracker().secondsLeft;
    // Starts at 1 because the call that ends the loop is not counted in its body: six calls
    // without a flame and one with it give 7.
    let merges = 1;
    while (!cracker().shortenFuse(light(1))) merges++;
    expect([before - cracker().secondsLeft, merges >= 7 && merges <= 13]).toEqual([30, true]);
  });
});

it('offers two packs for an hour, once a day, and sells one of them', async () => {
  const offer = event.stage.controller(MidAtumnBubbleGiftController);
  offer.gameStart();
  const isOffered = async (hours: number) => {
    await event.at(hours);
    return offer.isShowingGift();
  };
  expect(await isOffered(0.1)).toBe(false);
  lay(light(8));
  // The day changes eight hours after the start of the event.
  expect([await isOffered(0.2), await isOffered(1.1), await isOffered(1.3), await isOffered(7)]).toEqual([
    true,
    true,
    false,
    false,
  ]);
  expect(await isOffered(9)).toBe(true);
  orderDelivered.emit(make(PayOrderSchema, { pointType: EnPayPointType.ACTIVITY_GIFT, pid: offer.modelIds[1] ?? '' }));
  expect([offer.isShowingGift(), offer.isBought]).toEqual([false, true]);
  // Hour 33 is on the next day, which began at 32, yet two items of level 8 give no offer. With
  // only one of them left, it is there at 34.
  lay(light(8), light(8));
  expect(await isOffered(33)).toBe(false);
  lay(light(8), light(1));
  expect(await isOffered(34)).toBe(true);
  expect(await isOffered(47)).toBe(false);
});

it('grants gifts and the top item that are left on the board once, even a week later', async () => {
  const before = energy();
  lay(light(10), '10216', '10216', '10249', light(3));
  await event.at(49);
  expect([rules.hasUnclaimedGifts, energy()]).toEqual([true, before]);
  await event.at(24 * 9);
  const { unclaimedItemData: waiting } = event.save.unclaimedData;
  const held = () => ['10216', '10249', light(3)].map((id) => waiting.countOf(id));
  // The top item gives its 150 energy, the two kinds of gifts are kept for the player, and the
  // item of level 3 is lost.
  expect([energy() - before, held()]).toEqual([150, [2, 1, 0]]);
  event.begin(2);
  expect([held(), data().bag.count, data().endRewarded, data().board.gameBoard.isInit]).toEqual([
    [2, 1, 0],
    1,
    false,
    false,
  ]);
});

it('loads the same record that was saved', async () => {
  data().bag.addItem(light(2), 7);
  await play({ wait: async () => {} });
  // `play` has used up the bag, so two items are added for the saved record to contain some.
  data().bag.addItem(light(1), 2);
  const again = new MidAutumnData().deserialization(data().serialization());
  expect(again.serialization()).toEqual(data().serialization());
  expect([again.bag.count, rules.level]).toEqual([2, 5]);
});
