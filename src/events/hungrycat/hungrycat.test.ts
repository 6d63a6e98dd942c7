/*
 * Checks how energy, fish, orders and vans move points between the hidden pool and the cat's pass.
 * Each test gets a newly opened event with fixed settings, 100 energy and an empty pool, then sets
 * the pool directly to reach the threshold that it needs. Time moves through `game.at`,
 * `game.stage.seconds` or `TickManager.syncTimestamp`, and `Math.random` is replaced where luck
 * decides. After each test, a logged error counts as a failure too.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import '#activity/news/EventNewsView';
import { EventNewsViewController } from '#activity/news/EventNewsViewController';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { canEventTakeResource, giveResourceToEvent, itemSold } from '#board/boardMoments';
import { newItem } from '#board/items/newItem';
import { ResourceItem } from '#board/items/ResourceItem';
import { BoardController } from '#board/registry/BoardController';
import type { RulesPlay } from '#board/testing/RulesPlay';
import { PackModel } from '#config/generated/models';
import { TaskType } from '#data/enums/TaskType';
import { unsentPlay } from '#data/sync/unsentPlay';
import { Skeleton } from '#engine/components/Skeleton';
import { ZERO } from '#engine/math';
import { Node } from '#engine/Node';
import { classByName, type NewClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import { ViewManager } from '#framework/views/ViewManager';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { TaskManager } from '#tasks/TaskManager';
import { EatingCat } from './EatingCat';
import { CarType, PetEventViewController } from './PetEventViewController';
import { PetLimitTaskHandler } from './PetLimitTaskHandler';
import { PetPassCardController } from './PetPassCardController';
import './PetEventView';
import './register';

/* `NUMBERS` replaces some settings of the event. So the tests do not depend on the current values of these settings. */

const FISH = '10260';
const BASKET = '10111';
/**
 * Keys are IDs of `PackModel` rows. The expected numbers in the tests are worked out from these
 * values, so a change here also changes the results below.
 */
const NUMBERS = { 30159: 10, 30160: 3, 30161: 20, 30162: 50, 30163: 100, 30164: 600, 30165: 50, 30166: 80, 30172: 6 };

let game: OpenEvent<PetPassCardController> & { readonly board: RulesPlay };
let pass: BasePassCardViewController;
/**
 * Reads the record anew on each call, because a new event run has its own record and a stored
 * reference would still point to the old one.
 */
const record = () => game.rules.record ?? expect.fail();
const spend = (energy: number) => game.save.resData.minusResource(ResourceType.Power, energy);

/**
 * Writes into the shared model rows and does not undo it. A test may still change a setting for
 * itself, because `beforeEach` applies `NUMBERS` again before the next one.
 */
function tune(numbers: Readonly<Record<string, number>>): void {
  for (const [id, value] of Object.entries(numbers)) {
    const row = PackModel.getModelById(id) ?? expect.fail(id);
    row.unlockprice = value;
  }
}

/** Uses a producer while `Math.random` returns `luck`. Returns the number of fish on the board afterwards. */
function produce(luck: number): number {
  // Starts from a board without the fish of earlier calls, so the count at the end covers only
  // this drop.
  game.board.replaceItems({ '3,3': BASKET });
  const dice = vi.spyOn(Math, 'random').mockReturnValue(luck);
  // The first tap only selects the producer.
  for (let tap = 0; tap < 2; tap++) game.board.tap(game.board.at('3,3'));
  dice.mockRestore();
  return game.board.movableGrids.filter(({ item }) => item?.itemId === FISH).length;
}

beforeEach(() => {
  game = openEvent(PetPassCardController, { board: true });
  tune(NUMBERS);
  pass = game.stage.controller(classByName('PetPassCardViewController') as NewClass<BasePassCardViewController>);
  game.rules.gameStart();
  game.save.resData.setResourceByType(ResourceType.Power, 100);
  // The start of the game has already added the daily points, so the pool is emptied last.
  record().scorePool = 0;
});

afterEach(() => {
  vi.restoreAllMocks();
  expect(game.stage.logTexts('error')).toEqual([]);
});

describe('the pool', () => {
  it('gets whole points for energy, and none after play has ended', async () => {
    // With 3 energy per point, the three single units give one point together, and 7 gives two
    // more with 1 left over. If the remainder were lost between calls, the single units would give
    // nothing and the result would be 2.
    for (const energy of [1, 1, 1, 7]) spend(energy);
    expect(record().scorePool).toBe(3);
    await game.at(49);
    spend(30);
    expect(record().scorePool).toBe(3);
  });

  it('gives the first fish for free, and the others at random for points', () => {
    // Energy gives no points in this test, so only the fish change the pool.
    tune({ 30160: 1000 });
    // Even the worst luck gives a fish here, because the first one is handed out before the random
    // number is drawn. It costs nothing, so the pool stays at 0.
    expect([produce(0.999), record().scorePool]).toEqual([1, 0]);
    record().scorePool = 100;
    // With 100 points in the pool, a fish appears if the random number from 0 to 99 is at most 22.
    expect([produce(0.235), Math.round(record().scorePool)]).toEqual([0, 100]);
    // A drawn 22 still counts, because only a number above the chance is rejected. The fish costs
    // 6 points: 100 - 6 = 94.
    expect([produce(0.225), Math.round(record().scorePool)]).toEqual([1, 94]);
  });

  it('gives no fish on boards without the event', () => {
    // The free first fish is still open here, so luck cannot be the reason for `undefined`. Only
    // the missing entry for the board stops the drop.
    for (const board of [BoardType.CHEF, undefined]) expect(game.rules.drawFish(board)).toBe(undefined);
  });

  it('gets points once a day, and again in a new event run', () => {
    record().scorePool = 0;
    // This is the second start on the same day. The time of the last payment is already in the
    // record, so the pool stays at 0.
    game.rules.onGameStart();
    expect(record().scorePool).toBe(0);
    game.begin(2);
    game.rules.onGameStart();
    // The record of the new run knows nothing of the payment to the old one, so the 10 daily
    // points arrive again on the same day. The free first fish is available again as well.
    expect(record()).toMatchObject({ activityId: '2', scorePool: 10, hadGift: false });
  });
});

it('feeds the cat with used fish, fills the pool with sold ones, and lets the cat eat the rest at the end', async () => {
  const fish = newItem('10262');
  if (!(fish instanceof ResourceItem)) expect.fail();
  expect(canEventTakeResource.ask(fish)).toBe(true);
  giveResourceToEvent.ask({ type: ResourceType.PetPassValue, count: 7 }, ZERO);
  itemSold.emit(fish, BoardType.MAIN);
  // The used fish goes to the pass and the sold one to the pool. Neither changes the other total.
  expect([pass.passCardValue, record().scorePool]).toEqual([7, 7]);
  game.board.replaceItems({ '3,3': FISH });
  game.board.give('10262');
  const told = vi.spyOn(game.stage.controller(EventNewsViewController), 'showNotice');
  // The notice needs a player at the board and no open window. One mask stands for an open window,
  // and both spies must be in place before the event ends, because that is when the notice starts
  // to wait.
  vi.spyOn(BoardController, 'inTabBoardView').mockReturnValue(true);
  const windows = game.stage.entry.getManager(ViewManager) ?? expect.fail();
  const masks = vi.spyOn(windows, 'showingMaskCount', 'get').mockReturnValue(1);
  await game.at(49);
  expect(canEventTakeResource.ask(fish)).toBe(false);
  // The pass had 7 points from the used fish. The end of the event adds 1 for the fish on the
  // board and 7 for the one that was given.
  expect([game.board.at('3,3').isItemValid, pass.passCardValue]).toEqual([false, 7 + 1 + 7]);
  // The message that the cat has eaten the fish appears only after the open window has closed.
  await game.stage.seconds(3);
  expect(told).not.toHaveBeenCalled();
  masks.mockReturnValue(0);
  await game.stage.seconds(3);
  expect(told).toHaveBeenCalledOnce();
});

describe('orders of the cat', () => {
  let orders: TaskManager;
  let handler: PetLimitTaskHandler;
  // Calling this has side effects: it accepts the order that it returns and starts its time limit.
  const next = (previous?: string) => handler.findNextTask(previous).map(({ taskId }) => taskId);
  const finish = (order: BaseTask | undefined) =>
    order ? orders.setTaskComplete(order.taskId, TaskType.PetLimitTask) : expect.fail();

  beforeEach(() => {
    orders = game.stage.entry.addManager(TaskManager);
    // The order bar is already open, because the event can start while the player is at the board.
    orders.onEnterTaskView(BoardType.MAIN);
    orders.initTasks([TaskType.PetLimitTask]);
    const made = orders.getTaskHandler(TaskType.PetLimitTask);
    if (!(made instanceof PetLimitTaskHandler)) expect.fail();
    handler = made;
  });

  it('appear one at a time with a pause if the pool has enough points, and never the same twice in a row', () => {
    record().scorePool = 99;
    expect(next()).toEqual([]);
    record().scorePool = 100;
    const [first] = next();
    // The second call returns nothing although the pool still has enough points, because the first
    // order occupies the only slot of the board.
    expect([first !== undefined, next()]).toEqual([true, []]);
    finish(handler.getDoingTasks()[0]);
    expect(next(first)).toEqual([]);
    // The pause is 600 seconds and is over when exactly that much time has passed.
    TickManager.syncTimestamp(TickManager.timestamp + 600);
    const [second] = next(first);
    expect(second).not.toBe(first);
    expect(second).toBeDefined();
    // The finished order stays complete while the next one is chosen, which keeps it out of the
    // choice. Only then does it become available again, so no complete order is left.
    expect(handler.getCompleteTasks()).toEqual([]);
  });

  it('take points from the pool and give points to the cat', () => {
    record().scorePool = 100;
    next();
    const [order = expect.fail()] = handler.getDoingTasks();
    // The order of the rewards matters: `PetLimitTask` lists the points for the pass first and the
    // cost for the pool second.
    const [bonus, price] = order.rewardItems.map(({ count }) => count);
    orders.takeTaskCompleteRewards(order, ZERO, BoardType.MAIN);
    expect([pass.passCardValue, record().scorePool]).toEqual([bonus, 100 - (price ?? 0)]);
  });

  it('end with the event, even if their time limit is longer', async () => {
    await game.at(47.9);
    record().scorePool = 100;
    next();
    // The end of an order is the earlier of its own time limit and the end of play. So little time
    // is left here that the end of play comes first.
    expect(handler.endTime).toBe(game.rules.activity?.endOpenTime);
    await game.at(48.1);
    expect(orders.getAllDoingTasks(BoardType.MAIN)).toEqual([]);
  });
});

describe('a van', () => {
  let vans: PetEventViewController;

  beforeEach(() => {
    vans = game.stage.controller(PetEventViewController);
    vi.spyOn(BoardController, 'inTabBoardView').mockReturnValue(true);
    // The online time must be greater than the pause between vans, while after a van a wait of
    // exactly the pause is enough. So 301 here and 300 below both fit a pause of up to 300
    // seconds.
    vi.spyOn(TickManager, 'onlineTime', 'get').mockReturnValue(301);
    record().scorePool = 60;
  });

  const openedVanType = () => {
    // The replaced `showView` keeps the view closed, and `onVanGone` is not called. So a check
    // leaves no open view and no new pause behind, and a test can call this several times.
    const shown = vi.spyOn(vans, 'showView').mockImplementation(() => {});
    vans.checkEventShow();
    const [car] = shown.mock.calls[0] ?? [];
    shown.mockRestore();
    return (car as { type: CarType } | undefined)?.type;
  };

  it('appears if the pool has enough points, and is larger if the pool is full', () => {
    expect(openedVanType()).toBe(CarType.NORMAL);
    record().scorePool = 49;
    expect(openedVanType()).toBe(undefined);
    record().scorePool = 80;
    // A pool of 80 only makes the large van possible, and the draw decides. 0.5 is the lowest
    // number that selects it.
    vi.spyOn(Math, 'random').mockReturnValue(0.5);
    expect(openedVanType()).toBe(CarType.SPLENDID);
  });

  it('does not appear without energy, near the end of play, or shortly after the last one', async () => {
    game.save.resData.setResourceByType(ResourceType.Power, 0);
    expect(openedVanType()).toBe(undefined);
    game.save.resData.setResourceByType(ResourceType.Power, 5);
    unsentPlay.markSent();
    vans.addTapPoints(70);
    vans.onVanGone(70, CarType.NORMAL);
    // The pool may fall below zero: 60 - 70 = -10. The pass still gets all 70 points.
    expect([record().scorePool, pass.passCardValue, unsentPlay.exists]).toEqual([-10, 70, true]);
    // Refills the pool, so that only the pause after the last van can prevent the next one.
    record().scorePool = 60;
    expect(openedVanType()).toBe(undefined);
    TickManager.syncTimestamp(TickManager.timestamp + 300);
    expect(openedVanType()).toBe(CarType.NORMAL);
    await game.at(47.95);
    expect(openedVanType()).toBe(undefined);
  });
});

it('eats one portion after the other, after it has played', () => {
  const figure = new Node('cat').addComponent(Skeleton);
  const played: string[] = [];
  // The bare skeleton has no animations of its own. The spies accept each name and record it, and
  // `end` reports that the latest one has finished.
  vi.spyOn(figure, 'has').mockReturnValue(true);
  vi.spyOn(figure, 'setAnimation').mockImplementation((name) => void played.push(name));
  const cat = new EatingCat(figure);
  const end = () => figure.onComplete?.(played.at(-1) ?? '');
  end();
  cat.playBall();
  cat.fillBowl();
  // The five ends lead from `PlayBall` through three portions, 3 to 2, 2 to 1 and 1 to 0, then to
  // `Hungry`, which repeats once.
  for (let i = 0; i < 5; i++) end();
  expect(played).toEqual(['Hungry', 'Hungry', 'PlayBall', 'Eating3-2', 'Eating2-1', 'Eating1-0', 'Hungry', 'Hungry']);
});
