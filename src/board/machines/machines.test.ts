/*
 * Tests chef machines through a ChefBoardData on a headless stage with a controlled clock. Before
 * each test, the recipe table gets a single oven recipe, rice and egg to omelette in 40 seconds,
 * so any other pair gives the useless dish. The tests cover cooking, saving and loading during the
 * work, and clearing for a new event run.
 */
import { fromBinary, toBinary } from '@bufbuild/protobuf';
import { beforeEach, expect, test } from 'vitest';
import { ChefMergeItemModel, FoodBoardModel, MenuRuleModel } from '#config/generated/models';
import { unsentPlay } from '#data/sync/unsentPlay';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import * as pb from '#schema/pb';
import { ChefBoardData } from '../data/ChefBoardData';
import { BoardSize } from '../grid/BoardSizes';
import { MachineState, MachineType } from '../items/ItemDefine';
import { ItemFactory } from '../items/ItemFactory';

const [RICE, EGG, SHRIMP, OMELETTE, TRASH] = ['701', '702', '703', '711', '1620076'] as const;
const NOW = 1_800_000_000;

let stage: Stage;
let board: ChefBoardData;

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  fillTable(
    ChefMergeItemModel,
    [RICE, EGG, SHRIMP, OMELETTE, TRASH].map((id) => ({ id, lv: 1, mergeTarget: '0' })),
  );
  const oven = { cookTool: MachineType.OVEN, cookTime: 40 };
  fillTable(MenuRuleModel, [{ ...oven, id: '1', menuList: OMELETTE, materialOne: RICE, materialTwo: EGG }]);
  fillTable(FoodBoardModel, [{ id: '1', grid: [0, 0], item: Number(RICE), type: 0 }]);
  TickManager.syncTimestamp(NOW);
  board = new ChefBoardData();
});

function put(...ids: readonly string[]) {
  const oven = board.getMachineData(MachineType.OVEN);
  // Ids that the factory can't create are skipped. Since `putItem` checks nothing, pairs without a
  // recipe get in too.
  for (const id of ids) {
    const item = ItemFactory.createItem(id);
    if (item) oven.putItem(item);
  }
  return oven;
}

/** Saves the machines, moves the clock forward by `seconds`, and returns a new board that has loaded the machines. */
function restored(seconds: number): ChefBoardData {
  // The new board gets only these bytes, so state that is not saved can't help it.
  const bytes = board.serializationMachineDatas().map((machine) => toBinary(pb.UserBoardMachineSchema, machine));
  board.stop();
  TickManager.syncTimestamp(TickManager.timestamp + seconds);
  const again = new ChefBoardData();
  again.initMachineDataWithCache(bytes.map((each) => fromBinary(pb.UserBoardMachineSchema, each)));
  return again;
}

test('cooks the ingredients of a recipe, and reports the remaining time', async () => {
  const oven = put(EGG);
  // One ingredient doesn't start the work. Egg has rice as its only partner, so shrimp is refused.
  expect([oven.isFree(), oven.getOtherOnlyItemId(), oven.canPutSecondItemIn(SHRIMP)]).toEqual([true, RICE, false]);
  // Clears the flag, so that the check below proves that the second ingredient, which starts the
  // work, has set it.
  unsentPlay.markSent();
  put(RICE);
  expect(unsentPlay.exists).toBe(true);
  const left: number[] = [];
  oven.registerWorkIntervalListener((seconds) => left.push(seconds));
  expect([oven.isWorking(), left]).toEqual([true, [40]]);
  // 45 frames of 1.01 seconds make about 45 seconds, more than the 40 needed.
  await stage.frames(45, 1.01);
  expect([oven.state, left.at(-1)]).toEqual([MachineState.DONE, 0]);
  expect([oven.takeTargetItem(), oven.isEmpty, oven.isFree()]).toEqual([OMELETTE, true, true]);
});

test('makes a useless dish from ingredients without a recipe', () => {
  const oven = put(EGG, SHRIMP);
  oven.speedUp();
  expect([oven.isWorkDone(), oven.takeTargetItem()]).toEqual([true, TRASH]);
});

// After 10 of 40 seconds, 30 are left and the work goes on; after 60 it is done, and the remaining
// time stops at 0.
test.each([
  [10, MachineState.WORK, 30],
  [60, MachineState.DONE, 0],
])('continues the work of a machine while the game is closed for %i seconds', async (away, state, left) => {
  put(RICE, EGG);
  const oven = restored(away).getMachineData(MachineType.OVEN);
  expect([oven.state, oven.curWorkCdTime, oven.targetItem]).toEqual([state, left, OMELETTE]);
  await stage.frames(32, 1.01);
  expect(oven.state).toBe(MachineState.DONE);
});

test('empties the machines and the board when a new event run begins', () => {
  board.initBoardData();
  const oven = put(RICE, EGG);
  board.resetData();
  // `oven` is the machine from before the reset, so this also checks that the old object was
  // emptied.
  expect([board.machineDatas, oven.isEmpty, board.gameBoard.isInit]).toEqual([[], true, false]);
  board.initBoardData();
  expect(board.gameBoard.boardGrids).toHaveLength(BoardSize.width * BoardSize.height);
});
