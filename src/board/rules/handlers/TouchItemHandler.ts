/*
 * Keeps track of the selected cell and decides what a tap on a cell does. `predictTouchResult`
 * compares the tapped cell with the selection: another cell is to be selected, the same one is to
 * be used. The caller then selects the cell or asks for production, which is refused unless the
 * cell is still selected. Observers follow the selection through `selectVectorSignal`.
 */
import { BehaviorSubject } from 'rxjs';
import type { Point } from '#engine/math';
import { confirmItemUse } from '../../boardMoments';
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import { TouchResult } from '../../items/ItemDefine';
import { ResourceItem } from '../../items/ResourceItem';
import { BornResult } from '../BornResult';
import { ProcessorsDispatcher } from '../processors/ProcessorsDispatcher';
import { BoardItemHandler } from './BoardItemHandler';

/** The rules for taps: the first tap selects an item, the next one uses it. */
export class TouchItemHandler extends BoardItemHandler {
  /**
   * Sends its current value to new subscribers at once; undefined means that nothing is selected.
   */
  readonly selectVectorSignal = new BehaviorSubject<Point | undefined>(undefined);
  private selectedBoardGrid: GameBoardGrid | undefined;

  get currentSelectedBoardGrid(): GameBoardGrid | undefined {
    return this.selectedBoardGrid;
  }

  predictTouchResult(grid: GameBoardGrid | undefined): TouchResult {
    if (!grid || grid.isEmpty || grid.item?.isInvisible || grid.isYuanXiaoAutoSubmit) return TouchResult.None;
    // The checks below concern a second tap on the same cell. Special boxes and consumable items
    // come first, so they don't reach the ordinary production.
    if (!grid.equalTo(this.selectedBoardGrid)) return TouchResult.Select;
    if (grid.isCustomBox) return TouchResult.OpenChoose;
    if (grid.isConsume) return TouchResult.Consume;
    if (grid.isCardBox) return TouchResult.CardBox;
    return this.needAskUse(grid) ? TouchResult.ConfirmUse : TouchResult.Born;
  }

  /** True if the player must confirm the use of the item, because an order needs it. */
  needAskUse({ item }: GameBoardGrid): boolean {
    // The question is asked just for resource items that an order needs. An answer of undefined
    // means that no confirmation is necessary.
    return item instanceof ResourceItem && Boolean(item.taskNeed) && confirmItemUse.ask(item) !== undefined;
  }

  /**
   * Without a cell, the old one loses its `selected` mark but stays remembered, and no signal is
   * sent. Use `resetSelectBoardGrid` to forget it.
   */
  selectBoardGrid(grid: GameBoardGrid | undefined): void {
    if (this.selectedBoardGrid) this.selectedBoardGrid.selected = false;
    if (!grid) return;
    this.selectedBoardGrid = grid;
    grid.selected = true;
    this.selectVectorSignal.next({ ...grid.vector });
  }

  resetSelectBoardGrid(): void {
    if (this.selectedBoardGrid) this.selectedBoardGrid.selected = false;
    this.selectedBoardGrid = undefined;
    this.selectVectorSignal.next(undefined);
  }

  boardGridItemBorn(grid: GameBoardGrid): BornResult {
    const selected = this.selectedBoardGrid;
    // Being the remembered cell is not enough, because `selectBoardGrid` can remove the mark and
    // keep the cell.
    if (!selected?.selectSignal.value || !selected.equalTo(grid)) return BornResult.failure();
    return ProcessorsDispatcher.itemBorn(grid.item).setBornGrid(grid);
  }
}
