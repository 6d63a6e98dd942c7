/*
 * Runs the order bar on a headless stage and checks what the player ends up with: stars, accepted
 * orders and items on the board. A test opens the stage with rows of orders and a list of board
 * items, changes the board, and completes an order by a direct call, a click event or a tap at a
 * screen position. It then advances frames or seconds, so that animations and questions can run,
 * and compares the result. The helpers read the shared variable game, which is replaced whenever a
 * stage is opened.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { explainItem } from '#board/items/explainItem';
import { ItemFactory } from '#board/items/ItemFactory';
import { BalloonPayload, BalloonType } from '#board/marks/BalloonPayload';
import { SmartTaskModel } from '#config/generated/models';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { resourceEarned } from '#data/saveMoments';
import { unsentPlay } from '#data/sync/unsentPlay';
import { fillTable } from '#data/testing/testTables';
import { UserDataModel } from '#data/UserDataModel';
import { Button } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import { BalloonQuestion } from '#events/balloon/BalloonQuestion';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { ViewManager } from '#framework/views/ViewManager';
import '#framework/views/ViewAnimators';
import { JumpAnimation } from '#framework/widgets/JumpAnimation';
import { BoardOrderViewController } from '../BoardOrderViewController';
import '../BoardOrderView';
import { OrderBarStage } from '#hosts/headless/OrderBarStage';
import { CommonViewController } from '#shell/prompt/CommonViewController';
import '#shell/prompt/CommonView';
import { TaskBottom } from '../cells/TaskBottom';
import { askBeforeHandIn } from '../handin/confirmHandIn';
import { orderHandedIn } from '../orderMoments';
import type { BaseTask } from '../orders/BaseTask';
import { type OrderShare, registerOrderShare } from '../payout/orderShares';
import { TaskRewardType as Reward } from '../TaskInterface';

// Vitest moves this call above the imports, so the bar gets the replaced module too. The replaced
// function records its calls, which the test of the reward buttons reads.
vi.mock('#board/items/explainItem');

let game: OrderBarStage;

const seen = () => [game.stars, game.orderIds, game.board.items];

// Also catches failures that the bar survives and merely logs. A test that expects errors has to
// empty logEntries before it ends.
afterEach(() => {
  expect(game.stage.logTexts('error')).toEqual([]);
});

describe('handing in an order', () => {
  let order: BaseTask;

  // Order 1 needs one 10001 and the 10002. The second 10001 is a spare and 10004 belongs to no
  // order, so a hand-in leaves 10004 and 10001. Order 2 is unlocked by order 1, which makes its
  // arrival visible in the result.
  beforeEach(async () => {
    game = await OrderBarStage.open(
      [
        { id: '1', taskgroup: 8, taskItems: ['10001', '10002'], rewardMagicnum: 7, rewardItems: ['10003'] },
        { id: '2', taskgroup: 8, taskItems: ['10001'], unlockId: ['1'] },
      ],
      ['10001', '10004', '10002', '10001'],
    );
    order = game.order('1');
  });

  /**
   * Returns what the player would find after a reload at this moment: stars, accepted orders and the items on the
   * board.
   */
  const reloaded = () => {
    // The save is brought up to date before the new model is created, so that the model shows this
    // moment and not an earlier one.
    PlayerManager.forceSync();
    const save = new UserDataModel();
    // An empty cell yields an empty array, which flatMap drops, so the list holds just the ids of
    // items that are present.
    const items = save.boardData?.gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? []);
    const doing = ['1', '2'].filter((id) => save.taskData.checkTaskDoing(id));
    // A string, because a Set compares arrays by identity and would keep equal moments as separate
    // entries.
    return JSON.stringify([save.resData.getResourceByType(ResourceType.Star), doing, items]);
  };

  test('takes the items, gives the rewards and accepts the next order in one step, so that no reload finds only a part', async () => {
    // Starts with the state before the hand-in. Equal states collapse into one entry, so a partial
    // state in a sampled frame would show up as a third.
    const moments = new Set([reloaded()]);
    const earned: unknown[] = [];
    resourceEarned.attach('test', (type, amount, by) => earned.push([type, amount, by]));
    expect(game.bar.completeTask(order)).toBe(true);
    // This call comes while the first hand-in is still running and is refused. The single entry in
    // earned shows that it pays nothing.
    expect(game.bar.completeTask(order)).toBe(false);
    // The state is sampled before each frame, so the first sample is taken right after the call,
    // before any animation.
    for (let frame = 0; frame < 180; frame++) {
      moments.add(reloaded());
      await game.stage.frames();
    }
    resourceEarned.detach('test');
    expect(earned).toEqual([[ResourceType.Star, 7, 'order']]);
    // Order 1 pays 7 stars and takes the first 10001 and the 10002. Stars, items and the next
    // order have to change together, which leaves exactly two states.
    expect([...moments].map((moment) => JSON.parse(moment))).toEqual([
      [0, ['1'], ['10001', '10004', '10002', '10001']],
      [7, ['2'], ['10004', '10001']],
    ]);
    // The reward item waits among the unclaimed items instead of going to the board, so 10003 is
    // missing from the lists above.
    expect(PlayerManager.instance?.userData.unclaimedData.unclaimedItemData.has('10003')).toBe(true);
    const { bar } = game;
    expect([bar.isCompleting, bar.cellOf(order), bar.cellOf(game.order('2'))?.boundNode.scale]).toEqual([
      false,
      undefined,
      1,
    ]);
  });

  // Order 1 is ready at first, so the icon rests. Without the 10002 from cell 2 no order is ready,
  // and the icon hops once the bar has been arranged.
  test('stops the animation of the received items while an order is ready', () => {
    const giftHops = () => game.bar.unclaimedBtn?.getComponentWithName('item_icon', JumpAnimation)?.isPlaying;
    expect(giftHops()).toBe(false);
    game.board.put(2, undefined);
    game.updateOrderItems();
    game.bar.arrange(false);
    expect(giftHops()).toBe(true);
  });

  test('completes the order even if live events fail', async () => {
    const fail = () => {
      throw new Error('broken event');
    };
    const pay = () => {};
    // Each row fails in a different place: when the amount is read, when the share is asked
    // whether it is given, and when it is given.
    const broken: readonly OrderShare[] = [
      { type: Reward.ChristmasValue, amount: fail, giveShare: pay },
      { type: Reward.LoverValue, isGiven: fail, giveShare: pay },
      { type: Reward.GoldenPigValue, giveShare: fail },
    ];
    broken.forEach(registerOrderShare);
    orderHandedIn.attach('FortunateCatController', fail);
    askBeforeHandIn('FortunateCatController', fail);
    expect(game.bar.completeTask(order)).toBe(true);
    await game.stage.seconds(2);
    expect(seen()).toEqual([7, ['2'], ['10004', '10001']]);
    // The failing shares and the failing question are replaced by harmless ones under the same
    // keys. Otherwise they would stay registered for the tests that follow.
    orderHandedIn.detach('FortunateCatController');
    askBeforeHandIn('FortunateCatController', () => undefined);
    for (const { type } of broken) registerOrderShare({ type, giveShare: pay });
    game.stage.host.logEntries.length = 0;
  });

  test('keeps an order that is marked as ready although an item is missing', async () => {
    // The board changes without updateOrderItems, so the order still counts as ready and
    // completeTask accepts it. The missing 10002 is noticed later: the hand-in then takes nothing,
    // pays nothing and logs one error.
    game.board.put(2, undefined);
    expect(game.bar.completeTask(order)).toBe(true);
    await game.stage.seconds(2);
    expect(seen()).toEqual([0, ['1'], ['10001', '10004', '10001']]);
    expect(game.stage.logTexts('error')).toHaveLength(1);
    game.stage.host.logEntries.length = 0;
  });

  test.each([
    ['ok_btn', [7, ['2'], ['10004', '10001']]],
    ['red_btn', [0, ['1'], ['10001', '10004', '10002', '10001']]],
    ['close_btn', [0, ['1'], ['10001', '10004', '10002', '10001']]],
  ] as const)('asks before it takes an item with a balloon, and %s is the answer', async (button, result) => {
    game.stage.controller(BalloonQuestion);
    const prompt = game.stage.controller(CommonViewController);
    const [wanted] = PlayerManager.instance?.userData.boardData?.gameBoard.boardGrids ?? [];
    // The first grid holds the 10001 that the order would take, so the balloon concerns this
    // hand-in.
    if (wanted?.item) wanted.item.payload.balloon = Object.assign(new BalloonPayload(), { type: BalloonType.LIMIT });
    game.bar.completeTask(order);
    await game.stage.seconds(1);
    prompt.getView()?.getNodeWithName(button)?.emit('click');
    await game.stage.seconds(3);
    expect([prompt.isViewVisible, seen()]).toEqual([false, result]);
  });

  describe('with an item from the warehouse', () => {
    let question: BoardOrderViewController;
    const slot = () => PlayerManager.instance?.userData.unclaimedData.wareHouseDatas[0];

    // Runs after the outer setup. The 10002 moves from the board to the first warehouse slot, so
    // the order is ready by board and warehouse together. completeTask returns true although
    // nothing has been taken yet, because the player is asked first.
    beforeEach(async () => {
      const views = game.stage.entry.getManager(ViewManager);
      question = game.stage.entry.addController(BoardOrderViewController);
      if (views) question.gm_init(views);
      game.board.put(2, undefined);
      const place = slot();
      if (place) place.itemData = ItemFactory.createItem('10002');
      game.updateOrderItems();
      expect(game.bar.completeTask(order)).toBe(true);
      await game.stage.seconds(0.5);
    });

    // The rows wrap their calls in functions, because question has no value yet when the table is
    // built.
    test.each([
      ['cancels the prompt', () => question.onCancelHandle()],
      ['closes the window', () => question.hideView()],
    ])('changes nothing if the player %s, and the order can be handed in again', async (_what, leave) => {
      leave();
      await game.stage.seconds(2);
      expect([...seen(), slot()?.itemData?.itemId]).toEqual([0, ['1'], ['10001', '10004', '10001'], '10002']);
      // Leaving the prompt has to release the order, or this call would return false as it does
      // during a running hand-in.
      expect(game.bar.completeTask(order)).toBe(true);
    });

    test('takes one item from the board and one from the warehouse if the player agrees', async () => {
      // The prompt lists the warehouse item alone. The 10001 comes from the board and is not part
      // of the question.
      expect(question.idsArray).toEqual([{ Itemid: '10002', wareId: '1' }]);
      question.onGoOnHandle();
      await game.stage.seconds(2);
      expect([...seen(), slot()?.itemData]).toEqual([7, ['2'], ['10004', '10001'], undefined]);
    });

    test('keeps the order if an item disappears while the prompt is open', async () => {
      // Both copies of 10001 go, so the consent for 10002 can no longer complete the order, and
      // even that item stays in its slot.
      game.board.put(0, undefined);
      game.board.put(3, undefined);
      question.onGoOnHandle();
      await game.stage.seconds(2);
      expect([...seen(), slot()?.itemData?.itemId]).toEqual([0, ['1'], ['10004'], '10002']);
    });

    test.each([
      ['more items', undefined, ['10004']],
      ['another item', '10002', ['10004', '10002']],
    ])(
      'takes nothing out of the warehouse if the order would need %s than the player agreed to',
      async (_what, came, lying) => {
        // With a 10001 in the second slot, the order could still be filled. In the first row it
        // would take two warehouse items instead of one. In the second row 10002 is back on the
        // board, so it would take one item as agreed, but 10001 instead of 10002.
        const other = PlayerManager.instance?.userData.unclaimedData.wareHouseDatas[1];
        if (other) other.itemData = ItemFactory.createItem('10001');
        for (const cell of [0, 3]) game.board.put(cell, undefined);
        game.board.put(2, came);
        question.onGoOnHandle();
        await game.stage.seconds(2);
        expect([...seen(), slot()?.itemData?.itemId, other?.itemData?.itemId]).toEqual([
          0,
          ['1'],
          lying,
          '10002',
          '10001',
        ]);
      },
    );

    test('gives no second reward if the order is completed elsewhere while the prompt is open', async () => {
      // The state changes directly in the player's data, so this step pays no stars. The later
      // consent meets a completed order and must neither pay nor take items.
      PlayerManager.instance?.userData.taskData.updateTaskState('1', order.taskType, TaskState.CompleteTask, true);
      Entry.getManager(EventManager)?.dispatchEvent(EventName.USER_DATA_UPDATE);
      question.onGoOnHandle();
      await game.stage.seconds(2);
      expect([game.stars, game.board.items, slot()?.itemData?.itemId]).toEqual([
        0,
        ['10001', '10004', '10001'],
        '10002',
      ]);
      expect(game.bar.cellOf(order)).toBeUndefined();
    });
  });
});

test('hands in tapped orders one after another, except those whose items are gone by then', async () => {
  // Orders 0 and 2 both want the single 10001. The tap on 0 comes first and takes it, so 2 is
  // passed over, while 1 and 3 find their own items. Three orders at 3 stars give 9.
  const rows = ['10001', '10002', '10001', '10003'].map((id, k) => ({ id: `${k}`, taskgroup: 8, taskItems: [id] }));
  game = await OrderBarStage.open(rows, ['10001', '10002', '10003']);
  // Clicks the button itself, not a screen position, so moving cells do not matter. The returned
  // value tells whether the button is still active right after the click.
  const press = (id: string) => {
    const button = game.bar.cellOf(game.order(id))?.completeBtn?.boundNode;
    button?.child('task_complete')?.emit('click');
    return button?.active;
  };
  const pressed: (boolean | undefined)[] = [];
  for (const id of ['0', '2', '1', '3', '3']) {
    pressed.push(press(id));
    await game.stage.seconds(0.1);
    game.updateOrderItems();
  }
  expect(pressed).toEqual([false, false, false, false, false]);
  await game.stage.seconds(5);
  expect([game.stars, game.orderIds, game.board.items, game.bar.isCompleting]).toEqual([9, ['2'], [], false]);
  // Order 2 was passed over, not blocked: with a new 10001 it can be handed in.
  game.board.put(0, '10001');
  game.updateOrderItems();
  expect(game.bar.completeTask(game.order('2'))).toBe(true);
});

test('keeps an order for spare items while it is ready and the player is on the board', async () => {
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8, taskItems: ['10002'] }], ['10001'], { 30366: 120 });
  const { board, orders, stage } = game;
  fillTable(SmartTaskModel, [{ id: '7', taskType: TaskType.SmartTask, taskItems: ['10001'], unlockCount: 1 }]);
  const spare = orders.getTaskHandler(TaskType.SmartTask);
  // The table row has to exist before the orders are set up. The state is then set directly, which
  // skips the usual way of offering such an order.
  spare?.initTasks();
  spare?.setTaskStateWithId('7', TaskState.DoTasking);
  // Fills or empties cell 0, lets time pass and returns the orders that are left. Order 7 wants
  // 10001, so the first argument decides whether it is ready.
  const afterPlay = async (thing: string | undefined, seconds: number) => {
    board.put(0, thing);
    game.updateOrderItems();
    await stage.seconds(seconds);
    return game.orderIds;
  };
  expect(await afterPlay(undefined, 30)).toEqual(['1', '7']);
  // The spy calls through, so the bar keeps working. Waiting alone must not make it arrange its
  // cells.
  const arrange = vi.spyOn(game.bar, 'arrange');
  await stage.seconds(60);
  expect(arrange).not.toHaveBeenCalled();
  // Order 7 has now waited 90 seconds without its item. It is kept for 150 more while it is ready,
  // and once the item is gone again, it leaves within 30.
  expect(await afterPlay('10001', 150)).toEqual(['1', '7']);
  expect(await afterPlay(undefined, 30)).toEqual(['1']);
});

test('shows ready ones of 30 orders first, renders only visible cells, and reuses cells', async () => {
  // Rows with an odd index want one 10002, the others want three items that are not on the board.
  // The number of items therefore tells a ready order from the rest.
  const rows = Array.from({ length: 45 }, (_, index) => ({
    id: String(100 + index),
    taskgroup: 8,
    taskItems: index % 2 ? ['10002'] : ['10001', '10003', '10003'],
  }));
  game = await OrderBarStage.open(rows, ['10002']);
  const { bar, board, orders } = game;
  const cells = game.orderIds.map((id) => bar.cellOf(game.order(id)));
  expect(cells.filter(Boolean)).toHaveLength(30);
  expect(cells.filter((cell) => cell?.boundNode.active).length).toBeLessThan(7);
  const nodes = bar.strip.children.length;
  for (let round = 0; round < 5; round++) {
    const [ready] = orders.getSortAllDoingTasks(BoardType.MAIN);
    expect([ready?.taskItems.length, ready && bar.cellOf(ready)?.index]).toEqual([1, 0]);
    if (ready) bar.completeTask(ready);
    await game.stage.seconds(2);
    // Each hand-in uses up the 10002, so the next order needs a new one.
    board.put(0, '10002');
    game.updateOrderItems();
  }
  // Five orders at 3 stars give 15. Of the 15 orders that were waiting, five have moved up, so 30
  // remain, with as many nodes as at the start.
  expect([game.stars, game.orderIds.length, bar.strip.children.length]).toEqual([15, 30, nodes]);
});

// The last value is the order that is handed in. Order 2 starts in front, and when 10001 arrives,
// order 1 becomes ready and moves before it. At 0.3 seconds the spot still counts for order 2, at
// 0.6 for order 1.
test.each([
  ['hands in the order that was there before', 0.3, '2'],
  ['hands in the order that is there now', 0.6, '1'],
])('a tap on "完成" while another order moves to this position %s (after %f seconds)', async (_what, seconds, id) => {
  const rows = ['1', '2'].map((row) => ({ id: row, taskgroup: 8, taskItems: [`1000${row}`] }));
  game = await OrderBarStage.open(rows, ['10002', '10003']);
  const place = game.bar.cellOf(game.order('2'))?.completeBtn?.button?.worldPosition;
  game.board.put(1, '10001');
  game.updateOrderItems();
  await game.stage.seconds(seconds);
  game.stage.tap(place);
  await game.stage.seconds(2);
  expect(game.orderIds).toEqual(['1', '2'].filter((each) => each !== id));
});

test.each([0.15, 0.4, 0.65])(
  'hands in an order that has just become ready if the player taps its old position (after %f seconds)',
  async (seconds) => {
    const rows = ['1', '2'].map((row) => ({ id: row, taskgroup: 8, taskItems: [`1000${row}`] }));
    game = await OrderBarStage.open(rows, ['10002', '10003']);
    const place = game.bar.cellOf(game.order('1'))?.completeBtn?.button?.worldBounds.center;
    game.board.put(1, '10001');
    game.updateOrderItems();
    // Two taps at the same spot, in the first row at 0.15 and 0.35 seconds. Order 1 is handed in,
    // and order 2, which ends up behind it, must not be handed in by the other tap.
    for (const pause of [seconds, 0.2]) {
      await game.stage.seconds(pause);
      game.stage.tap(place);
    }
    await game.stage.seconds(3);
    expect(game.orderIds).toEqual(['2']);
  },
);

test('ignores the old position of an order that is no longer ready', async () => {
  const rows = ['1', '2'].map((row) => ({ id: row, taskgroup: 8, taskItems: [`1000${row}`] }));
  game = await OrderBarStage.open(rows, ['10001', '10003']);
  const place = game.bar.cellOf(game.order('1'))?.completeBtn?.button?.worldBounds.center;
  // Order 1 loses its item and with it the claim to this spot. Later 10002 arrives and order 2
  // moves to the front, so the tap hands in order 2 and order 1 remains.
  game.board.put(0, undefined);
  game.updateOrderItems();
  await game.stage.seconds(2);
  game.board.put(1, '10002');
  game.updateOrderItems();
  await game.stage.seconds(0.6);
  game.stage.tap(place);
  await game.stage.seconds(3);
  expect(game.orderIds).toEqual(['1']);
});

test('counts an order without rewards as unsent progress', async () => {
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8, taskItems: ['10001'], rewardMagicnum: 0 }], ['10001']);
  // Clears what was counted before. With 0 stars to earn, the completed order itself has to count
  // as progress.
  unsentPlay.markSent();
  game.bar.completeTask(game.order('1'));
  await game.stage.seconds(3);
  expect([game.orderIds, unsentPlay.exists]).toEqual([[], true]);
});

test('ignores old positions after the player has scrolled the bar, even if the cells are arranged during the drag', async () => {
  // One 10001 makes all eight orders ready, so the tap alone decides which of them is handed in.
  const rows = Array.from({ length: 8 }, (_, index) => ({ id: `${index}`, taskgroup: 8, taskItems: ['10001'] }));
  game = await OrderBarStage.open(rows, ['10001']);
  const placeOf = (id: string) => game.bar.cellOf(game.order(id))?.completeBtn?.button?.worldPosition ?? expect.fail();
  const [start, next] = [placeOf('1'), placeOf('2')];
  const finger = (x: number) => ({ id: 1, location: { x, y: start.y }, screen: { x, y: start.y } });
  engine.touches.start(finger(next.x));
  engine.touches.move(finger(next.x - 20));
  // The arrangement falls in the middle of the drag and must not make the old positions count
  // again.
  game.bar.arrange(true);
  engine.touches.move(finger(start.x));
  await game.stage.seconds(0.2);
  engine.touches.end(finger(start.x));
  // The drag went from the place of order 2 to that of order 1, so order 2 now lies about where
  // order 1 was. Its position is read anew, and the tap has to count for order 2.
  game.stage.tap(placeOf('2'));
  await game.stage.seconds(2);
  expect(game.orderIds).not.toContain('2');
});

test('explains each item reward after a tap, and has no button for other rewards', async () => {
  const things = ['10002', '10003', '10004'];
  game = await OrderBarStage.open(
    [{ id: '1', taskgroup: 8, taskItems: ['10001'], rewardMagicnum: 7, rewardItems: things }],
    [],
  );
  const cell = game.bar.cellOf(game.order('1'));
  const lines = cell instanceof TaskBottom ? cell.taskRewardIcons : expect.fail();
  const buttons = lines.flatMap(({ boundNode }) => boundNode.getComponentsInChildren(Button));
  for (const { node } of buttons) if (node.active) game.stage.tap(node.worldPosition);
  // The stars and three items make four lines. Each call gets one item id, so the flattened calls
  // equal the three ids, and a call for the stars would add an entry.
  expect([lines.length, vi.mocked(explainItem).mock.calls.flat()]).toEqual([4, things]);
});

test('ignores the second tap of a double tap on an order that moves away', async () => {
  const rows = ['1', '2'].map((row) => ({ id: row, taskgroup: 8, taskItems: [`1000${row}`] }));
  game = await OrderBarStage.open(rows, ['10002', '10003']);
  const place = game.bar.cellOf(game.order('2'))?.completeBtn?.button?.worldPosition;
  game.board.put(1, '10001');
  game.updateOrderItems();
  await game.stage.seconds(0.2);
  // At 0.2 seconds the spot still counts for order 2. The next tap, at 0.4 seconds, must not hand
  // in order 1, which is moving there.
  game.stage.tap(place);
  await game.stage.seconds(0.2);
  game.stage.tap(place);
  await game.stage.seconds(3);
  expect(game.orderIds).toEqual(['1']);
});
