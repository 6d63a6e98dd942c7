/*
 * Registers the conditions, screen locations and actions that tutorial scripts refer to by name.
 * Two checkers decide whether a tutorial may start, the locations return areas on the entrance or
 * the dumpling board, and the steps make a dumpling, merge and open the help. Everything is looked
 * up through the page's current view at the time of the call, so a closed page gives undefined
 * instead of an error.
 */
import { isInBoard, isScreenClear } from '#activity/playerLocation';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { BoardMergeAction } from '#guide/actions';
import { isNew } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';

/* Tutorials of the dumpling event. */

const rules = () => Entry.getController('YuanXiaoController');
const page = () => Entry.getController('YuanXiaoBoardViewController');
const view = () => page()?.getView();

/** True if the board has its initial items and the player has enough dough for a new dumpling. */
function canStartTutorial(): boolean {
  // Without a controller, 0 >= 0 holds, but itemIds is undefined and the comparison below still
  // returns false.
  const { dough = 0, price = 0, record } = rules() ?? {};
  const itemIds = record?.board.gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? []);
  // The order of the cells counts too, because the IDs are joined in board order with empty cells
  // left out.
  return dough >= price && itemIds?.join() === '2200001,2200002,2200003';
}

registerGuide('YuanXiaoEnterChecker', '220151', (name) => isNew(name) && isInBoard() && isScreenClear());
registerGuide(
  'YuanXiaoPanelChecker',
  '220153',
  (name) => isNew(name) && view()?.isActive() === true && canStartTutorial(),
);

/**
 * Takes the column and row as text, and a missing one becomes 0.
 */
const grid = ([x = '0', y = '0']: readonly string[]) => view()?.board?.gridRectAt({ x: Number(x), y: Number(y) });
registerEntranceLocation('YuanXiaoCreate', 'YuanXiaoEntrance');
registerEntranceLocation('YuanXiaoEnter', 'YuanXiaoEntrance');
registerLocation('YuanXiaoBoardGrid1', grid);
registerLocation('YuanXiaoBoardGrid2', grid);
registerLocation('YuanXiaoBoardGrid3', grid);
registerLocation('YuanXiaoMake', () => view()?.rectOf('make_btn'));
registerLocation('YuanXiaoProgress', () => view()?.rectOf('progress_layer'));

registerStep('YuanXiaoMake', async () => {
  await delayPromise(0.2);
  view()?.makeDumpling();
});
registerStep('YuanXiaoFinish', async () => {
  await delayPromise(0.1);
  page()?.showHelpOnce();
});

/**
 * Returns a class for a tutorial step in which the player merges two dumplings. The next step starts at least `seconds`
 * later.
 */
const mergeActionWithDelay = (seconds: number) =>
  class extends BoardMergeAction {
    protected override mayStartAt(point: Point): boolean {
      // The drag has to begin in the first of the step's areas.
      return this.isLocationInsideRectAtIndex(point, 0);
    }

    override async onExecute(): Promise<void> {
      await delayPromise(seconds);
      // The fixed delay comes first, then any animation still running on the board, so a slow
      // merge extends the wait.
      await view()?.allAnimationsEnded;
    }
  };
registerClass('YuanXiaoMerge1Action')(mergeActionWithDelay(0.2));
registerClass('YuanXiaoMerge2Action')(mergeActionWithDelay(0.2));
registerClass('YuanXiaoMerge3Action')(mergeActionWithDelay(2.4));
