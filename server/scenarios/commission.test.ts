/*
 * Hands in the two items of an order straight through `handInOnServer`, without the UI, while the
 * server's answer to the completion gets lost. The test replaces the save of an open page, builds
 * the plan from the live grid and warehouse slot, and then compares the save with its state before
 * the call. Stars, task lists and both storage places must all show exactly one completion.
 */
import { expect, test } from 'vitest';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { type Loose, make } from '#schema/codec';
import { EnMid, type UserData, UserDataSchema } from '#schema/pb';
import type { OrderBoard } from '#tasks/handin/OrderBoard';
import { freshServer } from './freshServer';

const game = freshServer();
const ORDER = { taskId: '22700010', taskType: 16 };
const STARS = 13;

/**
 * Save with an accepted commission. Its first order needs two items: one is on the board, the other one is in the
 * warehouse.
 */
const commission: Loose<UserData> = {
  boardData: { grids: [{ x: 0, y: 0, item: { id: '10006' } }] },
  propertyData: { warehouseGrids: [{ id: '1080001', item: { id: '10015' } }] },
  taskData: { typeTaskDatas: [{ type: ORDER.taskType, doingTasks: [ORDER.taskId] }] },
  entrustData: { entrustDatas: [{ id: '2270001', isAccepted: true }] },
};

test('completes an order of a commission once if the response was lost', async () => {
  const page = await game.openPage();
  const { userData: save } = page.save;
  // `commission` fills only four parts of the save. The player and resource data of the opened
  // page are carried over, because `override` receives a complete `UserData`.
  const { playerData, resourceData } = save.userDataModel;
  save.override(
    { version: save.version, data: make(UserDataSchema, { ...commission, playerData, resourceData }) },
    true,
  );
  const { handInOnServer: grantByServer } = await import('#tasks/handin/handInOnServer');
  const handIn = () => {
    // The plan must refer to the objects in the overridden save, not to copies of the literals
    // above, so they are looked up when `handIn` runs.
    const [grid] = save.boardData?.gameBoard.boardGrids ?? [];
    const [slot] = save.unclaimedData.wareHouseDatas;
    const [item, stored] = [grid?.item, slot?.itemData];
    if (!grid || !slot || !item || !stored) return expect.fail('the items of the order are missing');
    const at = { x: 0, y: 0 };
    const plan = {
      fromBoard: [{ grid, item, neededItem: { itemId: '10006', position: at } }],
      fromWarehouse: [{ slot, item: stored, neededItem: { itemId: '10015', position: at } }],
    };
    // Stands in for the board with the single method given here. Index 0 fits because the save has
    // one grid.
    const board = { indexForGrid: () => 0 } as unknown as OrderBoard;
    return grantByServer({ ...ORDER, markStr: '' } as never, plan, BoardType.MAIN, board);
  };
  const stars = page.amount(ResourceType.Star);
  game.server.controls.loseNextResponse(EnMid.MID_NC_COMPLETE_TASK);
  // The hand-in must succeed in spite of the lost response, and the socket must not be over, so
  // the page has recovered without a restart.
  expect([await handIn(), page.game.Socket.isOver]).toEqual([true, false]);
  const { boardData, propertyData, taskData } = save.userDataModel;
  expect(page.amount(ResourceType.Star)).toBe(stars + STARS);
  expect(taskData?.typeTaskDatas[0]).toMatchObject({ doingTasks: [], completedTasks: [ORDER.taskId] });
  expect([boardData?.grids[0]?.item, propertyData?.warehouseGrids[0]?.item]).toEqual([undefined, undefined]);
});
