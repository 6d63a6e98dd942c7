/*
 * Tests how an order that needs the server's consent is handed in through the order bar. A small
 * handler registers order 7 as already accepted, and each test replaces `appendRequest` with a
 * function that plays the server: it may answer, fail, or change the save while the request is
 * pending. The tests then compare the board's items and the remaining orders with what should be
 * left.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ItemFactory } from '#board/items/ItemFactory';
import { EntrustTaskModel } from '#config/generated/models';
import { TaskState } from '#data/enums/TaskState';
import { PlayerManager } from '#data/PlayerManager';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { CELL, OrderBarStage } from '#hosts/headless/OrderBarStage';
import { NetworkResponse } from '#net/NetworkResponse';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NsMessageSchema } from '#schema/pb';
import { TaskBottom } from '../cells/TaskBottom';
import { TaskHandler } from '../handlers/TaskHandler';
import { BaseTask } from '../orders/BaseTask';

/**
 * Order 7 needs the first and the last of these, so a completed order leaves ['10004'] and a kept
 * one leaves all three.
 */
const ITEMS = ['10001', '10004', '10002'];

@registerClass('EntrustTaskHandler')
class EntrustTaskHandler extends TaskHandler {
  initTasks(): void {
    const row = Object.assign(new EntrustTaskModel(), { id: '7', taskType: this.taskType });
    row.taskItems = ['10001', '10002'];
    this.registerTask(new BaseTask(row));
    this.setTaskStateWithId('7', TaskState.DoTasking);
  }

  maxAcceptCount = () => 1;
  isTaskValid = (boardType: BoardType) => boardType === BoardType.MAIN;
  /**
   * No order follows, so the list of order ids is empty once order 7 is completed.
   */
  findNextTask = () => [];
}

@registerClass('EntrustTaskBottom')
class EntrustTaskBottom extends TaskBottom {
  static loadPrefab = () => Entry.getManager(AssetsManager)?.loadPrefabAsync(CELL);
}

/** A prompt in which the player always agrees to use items of the warehouse. */
@registerClass('BoardOrderViewController')
class Question extends BaseController {
  tryTakeItemFromWareHouse = async () => true;
}

let game: OrderBarStage;

beforeEach(async () => {
  game = await OrderBarStage.open([{ id: '1', taskgroup: 0 }], ITEMS);
  expect([EntrustTaskHandler, EntrustTaskBottom]).toHaveLength(2);
});

const { CODE_GOT_REWARD, CODE_INVALID_PARAM, CODE_SUCCESS } = EnErrorCode;

// Each row holds the server's code, then the expected board items and order ids, and optionally
// whether the save has changed on the server.
test.each([
  ['completes it if the server grants it', CODE_SUCCESS, [['10004'], []]],
  [
    'completes it with the items of an earlier request if the server has granted it before',
    CODE_GOT_REWARD,
    [ITEMS, []],
  ],
  ['keeps it if the server refuses it', CODE_INVALID_PARAM, [ITEMS, ['7']]],
  ['keeps it if there is no response', undefined, [ITEMS, ['7']]],
  ['completes it if there is no response, but the server has changed the save', undefined, [['10004'], []], true],
])('an order of a commission: %s', async (_what, code, expected, hasChangedSave = false) => {
  vi.spyOn(SaveUserDataRequestQueue, 'appendRequest').mockImplementation(async (request) => {
    // Set before the error is thrown, because `handInOnServer` reads it from this same request
    // after catching the error.
    Object.assign(request, { hasChangedSave });
    if (code !== undefined)
      request.response = Object.assign(NetworkResponse.from(make(NsMessageSchema)), { errorCode: code });
    // A missing code also ends here, so every case but success takes the error path, including the
    // one where the rewards were already granted.
    if (code !== CODE_SUCCESS) throw new Error('not granted');
    return request;
  });
  expect(game.bar.completeTask(game.order('7'))).toBe(true);
  await game.stage.seconds(2);
  expect([game.board.items, game.orderIds]).toEqual(expected);
  // The request must be released on failure as well as on success.
  expect([game.bar.isCompleting, PlayerManager.requesting]).toEqual([false, false]);
});

test('animates the items that a commission takes out of the warehouse', async () => {
  game.stage.controller(Question);
  const slot = () => PlayerManager.instance?.userData.unclaimedData.wareHouseDatas[0] ?? expect.fail();
  slot().itemData = ItemFactory.createItem('10002');
  // With its board cell empty, 10002 can only come from the warehouse, while 10001 still comes
  // from the board.
  game.board.put(2, undefined);
  game.updateOrderItems();
  vi.spyOn(SaveUserDataRequestQueue, 'appendRequest').mockImplementation(async (request) => {
    // Empties the slot before the request resolves, so the animation has to rely on the item that
    // the plan remembers.
    slot().itemData = undefined;
    return request;
  });
  expect(game.bar.completeTask(game.order('7'))).toBe(true);
  await game.stage.seconds(2);
  expect([game.board.items, game.board.takenItemIds]).toEqual([['10004'], ['10001', '10002']]);
});

test('takes an item that the player has moved during the request from its new board cell', async () => {
  vi.spyOn(SaveUserDataRequestQueue, 'appendRequest').mockImplementation(async (request) => {
    const [first, second] = PlayerManager.instance?.userData.boardData?.gameBoard.boardGrids ?? [];
    // Swaps 10001 and 10004 during the request. Taking from the planned cell would now remove
    // 10004 and leave 10001; looking for the same item object finds 10001 in the second cell.
    if (first && second) [first.item, second.item] = [second.item, first.item];
    return request;
  });
  expect(game.bar.completeTask(game.order('7'))).toBe(true);
  await game.stage.seconds(2);
  expect(game.board.items).toEqual(['10004']);
});

test('takes no other items if the response is lost, and the server save is without the items of the order', async () => {
  // The board is now 10001, 10001, 10002, and the order needs just one 10001.
  game.board.put(1, '10001');
  vi.spyOn(SaveUserDataRequestQueue, 'appendRequest').mockImplementation(async (request) => {
    const { boardData } = PlayerManager.instance?.userData ?? {};
    const record = boardData?.serialization() ?? expect.fail();
    // Removes the order's two items from the save, as if the server had handed in the order.
    for (const index of [0, 2]) Object.assign(record.grids[index] ?? {}, { item: undefined });
    boardData?.override(record);
    Object.assign(request, { hasChangedSave: true });
    throw new Error('no answer');
  });
  expect(game.bar.completeTask(game.order('7'))).toBe(true);
  await game.stage.seconds(2);
  // The remaining 10001 has the right id but is not the planned item. A search by id would take it
  // too and leave the board empty.
  expect([game.board.items, game.orderIds]).toEqual([['10001'], []]);
});
