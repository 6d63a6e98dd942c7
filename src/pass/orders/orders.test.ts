import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { canEventTakeResource, giveResourceToEvent } from '#board/boardMoments';
import { newItem } from '#board/items/newItem';
import { ResourceItem } from '#board/items/ResourceItem';
import { SnowtaskModel } from '#config/generated/models';
import { TaskType } from '#data/enums/TaskType';
import { ZERO } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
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

it('offers one order for roses at a time, first in the order of the table, then at random', () => {
  const ids = SnowtaskModel.modelsArray.map(({ id }) => id);
  // `initTasks` has already opened the first order, so nine more calls give the ten ordered ones.
  const seen = [...open(), ...Array.from({ length: 9 }, next)];
  expect(seen).toEqual(ids.slice(0, 10));
  // Many draws are needed because a single random one could differ from its predecessor by chance.
  for (let i = 0; i < 40; i++) {
    const [before] = open();
    expect(next()).not.toBe(before);
    expect(open()).toHaveLength(1);
  }
});

it('keeps the current order after a restart, and removes it at the end of the season', async () => {
  next();
  const [kept] = open();
  // A second manager on the same save acts as the restart: it can know the current order only from
  // the saved id.
  const again = event.stage.entry.addManager(TaskManager);
  again.initTasks();
  expect(again.getAllDoingTasks(BoardType.MAIN).map(({ taskId }) => taskId)).toEqual([kept]);
  await event.at(49);
  expect(open()).toEqual([]);
});

it('allows replacing the next order a minute after the last replacement', async () => {
  const { stage } = event;
  stage.entry.addManager(GameAdManager);
  // Answers at once with success, so `exchange` finishes without a real video.
  vi.spyOn(GameAdManager.prototype, 'showRewardAd').mockImplementation((spot, answer) =>
    reportAdResult(spot, answer, true),
  );
  // Starts as true, so the later check for false also proves that `arrange` was called after the
  // wait had begun.
  let isOffered = true;
  const bar = {
    replaceOrder: () => next() !== undefined,
    arrange: () => {
      isOffered = orders.canShowRosePassAd();
    },
  } as unknown as Bar;
  // Calls the handler directly, which works even while the button would be hidden.
  const exchange = () => {
    const [order] = orders.getAllDoingTasks(BoardType.MAIN);
    orders.getTaskHandler(TaskType.RosePassTask)?.exchange(order ?? expect.fail(), bar);
  };
  exchange();
  expect(isOffered).toBe(false);
  await stage.seconds(40);
  exchange();
  // The second replacement came at 40 seconds, so at 80 seconds only 40 have passed since then. A
  // wait counted from the first replacement would already be over. At 101 seconds, 61 have passed
  // and replacing is allowed again.
  await stage.seconds(40);
  expect(orders.canShowRosePassAd()).toBe(false);
  await stage.seconds(21);
  expect(orders.canShowRosePassAd()).toBe(true);
});

it('adds roses to the pass until its season ends', async () => {
  const rose = newItem('10235');
  // `expect.fail` does not return, so `rose` has the type `ResourceItem` from here on.
  if (!(rose instanceof ResourceItem)) expect.fail();
  expect(canEventTakeResource.ask(rose)).toBe(true);
  // Three roses become three points of the pass.
  expect(giveResourceToEvent.ask({ type: ResourceType.Rose, count: 3 }, ZERO)).toBe(true);
  expect(event.rules.passCardValue).toBe(3);
  await event.at(49);
  expect(canEventTakeResource.ask(rose)).toBe(false);
});
