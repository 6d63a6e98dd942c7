import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { canEventTakeResource, giveResourceToEvent } from '#board/boardMoments';
import { newItem } from '#board/items/newItem';
import { ResourceItem } from '#board/items/ResourceItem';
import { SnowtaskModel } from '#config/generated/models';
import { TaskType } from '#data/TaskType';
import { ZERO } from '#engine/math';
import { BoardType } from '#framework/BoardType';
import { ResourceType } from '#framework/ResourceDefine';
import { reportAdResult } from '#platform/ad/AdSDKAgent';
import { GameAdManager } from '#platform/ad/GameAdManager';
import { SDKManager } from '#platform/SDKManager';
import type { Bar } from '#tasks/bar/Bar';
import { TaskManager } from '#tasks/TaskManager';
import { type OpenPass, openPass } from '../testing/openPass';
import './RosePassTaskHandler';

let event: OpenPass;
let orders: TaskManager;
const open = () => orders.getAllDoingTasks(BoardType.MAIN).map(({ taskId }) => taskId);
/** Completes the current order and returns the id of the next one. */
const next = () => orders.getNextTasks(TaskType.RosePassTask, open()[0], BoardType.MAIN)[0]?.taskId;

beforeEach(() => {
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  event = openPass();
  orders = event.stage.entry.addManager(TaskManager);
  orders.initTasks();
});

afterEach(() => {
  vi.restoreAllMocks();
});

it('orders for roses come in their order at first, then as they like, one at a time and without end', () => {
  const ids = SnowtaskModel.modelsArray.map(({ id }) => id);
  const seen = [...open(), ...Array.from({ length: 9 }, next)];
  expect(seen).toEqual(ids.slice(0, 10));
  for (let i = 0; i < 40; i++) {
    const [before] = open();
    expect(next()).not.toBe(before);
    expect(open()).toHaveLength(1);
  }
});

it('the open order is the same after a restart, and goes with the season', async () => {
  next();
  const [kept] = open();
  const again = event.stage.entry.addManager(TaskManager);
  again.initTasks();
  expect(again.getAllDoingTasks(BoardType.MAIN).map(({ taskId }) => taskId)).toEqual([kept]);
  await event.at(49);
  expect(open()).toEqual([]);
});

it('offers the next exchange after a minute, and two at once after the later one', async () => {
  const { stage } = event;
  stage.entry.addManager(GameAdManager);
  vi.spyOn(GameAdManager.prototype, 'showRewardAd').mockImplementation((spot, answer) =>
    reportAdResult(spot, answer, true),
  );
  let isOffered = true;
  const bar = {
    replaceOrder: () => next() !== undefined,
    arrange: () => {
      isOffered = orders.canShowRosePassAd();
    },
  } as unknown as Bar;
  const exchange = () => {
    const [order] = orders.getAllDoingTasks(BoardType.MAIN);
    orders.getTaskHandler(TaskType.RosePassTask)?.exchange(order ?? expect.fail(), bar);
  };
  exchange();
  expect(isOffered).toBe(false);
  await stage.seconds(40);
  exchange();
  await stage.seconds(40);
  expect(orders.canShowRosePassAd()).toBe(false);
  await stage.seconds(21);
  expect(orders.canShowRosePassAd()).toBe(true);
});

it('roses count for the pass while it runs', async () => {
  const rose = newItem('10235');
  if (!(rose instanceof ResourceItem)) expect.fail();
  expect(canEventTakeResource.ask(rose)).toBe(true);
  expect(giveResourceToEvent.ask({ type: ResourceType.Rose, count: 3 }, ZERO)).toBe(true);
  expect(event.rules.passCardValue).toBe(3);
  await event.at(49);
  expect(canEventTakeResource.ask(rose)).toBe(false);
});
