/*
 * Checks when the dialog for double energy opens by itself and how its switch and the tips follow
 * a change. The tests run on a headless stage whose clock moves through `stage.seconds`, so a
 * minute of waiting is simulated. Before each test both controllers are started and the main board
 * is entered; afterwards the board, its events and the mocks are cleared. The clock is not reset
 * between calls of `opensWithin`, so waiting times within a test add up.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { PackModel } from '#config/generated/models';
import views from '#content/prefabs/remote/-views/doublebet/double_bet_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import '#framework/views/ViewAnimators';
import { Switch } from '#framework/widgets/Switch';
import { Stage } from '#hosts/headless/Stage';
import './DoubleBetTipsView';
import { DoubleBetTipsViewController } from './DoubleBetTipsViewController';
import './DoubleBetView';
import { DoubleBetViewController } from './DoubleBetViewController';

const { Power } = ResourceType;
const finger = { id: 1, location: { x: 5, y: 5 }, screen: { x: 5, y: 5 } };
let stage: Stage;
let dialog: DoubleBetViewController;
let tips: DoubleBetTipsViewController;
let isTop: boolean;

beforeEach(() => {
  stage = new Stage();
  fillTable(PackModel, [{ id: '30202', unlockprice: 10 }]);
  stage.entry.addManager(PlayerManager);
  for (const [name, draft] of Object.entries(views)) stage.prefab(`remote/-views/doublebet/${name}`, draft);
  setLevel(10);
  isTop = true;
  // The mock reads `isTop` at every call, so a test can cover or uncover the board midway by
  // assigning the variable.
  vi.spyOn(BoardController, 'isTabBoardViewTop').mockImplementation(() => isTop);
  BoardFuncHelper.init();
  dialog = stage.controller(DoubleBetViewController);
  dialog.gameStart();
  tips = stage.controller(DoubleBetTipsViewController);
  tips.gameStart();
  BoardController.enterBoard(BoardType.MAIN);
});

afterEach(() => {
  // `BoardController` is used through static calls, so replacing the stage in `beforeEach` would
  // not undo the board entered here.
  BoardController.exitBoard(BoardType.MAIN);
  BoardController.clearAllBoardEvent();
  vi.restoreAllMocks();
});

function setLevel(level: number): void {
  if (PlayerManager.instance) PlayerManager.instance.userData.playerData.level = level;
}

/** Switches double energy on and off again. */
function useSwitch(): void {
  // The second call restores the first state. What remains is that the switch has been used.
  BoardFuncHelper.toggleDoubleBet();
  BoardFuncHelper.toggleDoubleBet();
}

const opensWithin = async (seconds: number): Promise<boolean> => {
  await stage.seconds(seconds);
  return dialog.isViewVisible;
};

test('opens automatically once, after a minute on the same board', async () => {
  expect(await opensWithin(50)).toBe(false);
  BoardController.exitBoard(BoardType.MAIN);
  BoardController.enterBoard(BoardType.MAIN);
  // Entering the board again restarts the wait: 55 seconds later the dialog is still closed,
  // though 105 have passed in total, and at 61 it is open.
  expect([await opensWithin(55), await opensWithin(6)]).toEqual([false, true]);
  dialog.hideView();
  BoardController.enterBoard(BoardType.MAIN);
  // 80 seconds would be enough for a first opening, so staying closed shows that it does not
  // repeat.
  expect(await opensWithin(80)).toBe(false);
});

test('opens only after the current move, and if nothing covers the board', async () => {
  isTop = false;
  expect(await opensWithin(65)).toBe(false);
  isTop = true;
  engine.touches.start(finger);
  expect(await opensWithin(10)).toBe(false);
  engine.touches.end(finger);
  // Ten seconds are far less than a minute: the wait that passed while the board was covered or
  // touched still counts.
  expect(await opensWithin(10)).toBe(true);
});

test.each([
  ['is below the level for double energy', () => setLevel(9)],
  ['has used the switch', useSwitch],
  ['is on the board of the kitchen', () => BoardController.enterBoard(BoardType.CHEF)],
])('does not open if the player %s', async (_who, prepare) => {
  prepare();
  expect(await opensWithin(90)).toBe(false);
  BoardController.exitBoard(BoardType.CHEF);
});

test('updates its switch after each change, and shows each change once', async () => {
  expect(tips.isViewVisible).toBe(false);
  dialog.showView();
  await stage.seconds(1);
  const choice = dialog.getView()?.getComponentWithName('switch', Switch);
  choice?.node.emit('click');
  await stage.seconds(0.5);
  expect([BoardFuncHelper.isDoubleBetEnable(Power), tips.isViewVisible]).toEqual([true, true]);
  await stage.seconds(2);
  // The tip is visible half a second after the click and gone two seconds later.
  expect(tips.isViewVisible).toBe(false);
  BoardFuncHelper.toggleDoubleBet();
  // This change comes from outside the dialog, so its switch has to follow without a click. A
  // missing switch would give undefined and fail here too.
  expect(choice?.switchOn).toBe(false);
});
