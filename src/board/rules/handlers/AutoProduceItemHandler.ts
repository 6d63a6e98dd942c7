/*
 * Finds automatic producers around the given cells and lets them produce as many items as their
 * store and the empty cells around them allow. The results go to the caller's callback, one list
 * per producer, and placing the items is left to that callback.
 */
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import { ProduceItem } from '../../items/ProduceItem';
import type { BornResult } from '../BornResult';
import { ProcessorsDispatcher } from '../processors/ProcessorsDispatcher';
import { BoardItemHandler } from './BoardItemHandler';

/** Lets automatic producers give items while cells around them are empty. */
export class AutoProduceItemHandler extends BoardItemHandler {
  predictAutoProduceResult(...grids: readonly GameBoardGrid[]): boolean {
    return this.filterCanAutoProduceGrids(grids).length > 0;
  }

  tryAutoProduce(
    grids: readonly GameBoardGrid[],
    callback: (results: readonly BornResult[]) => void,
  ): readonly GameBoardGrid[] {
    // The list of producers is fixed here, but the empty cells are counted again for each
    // producer. If the callback fills cells, the next producer sees fewer and may report an empty
    // list.
    const producers = this.filterCanAutoProduceGrids(grids);
    for (const grid of producers) callback(this.tryAutoProduceAtGrid(grid));
    return producers;
  }

  private filterCanAutoProduceGrids(grids: readonly GameBoardGrid[]): GameBoardGrid[] {
    // The set keeps a producer that lies beside two of the given cells from producing twice.
    const neighbours = new Set(grids.flatMap((grid) => this.gameBoard.gridsAround(grid)));
    return [...neighbours].filter((grid) => grid.isItemCanAutoProduce && this.countEmptyNeighbours(grid) > 0);
  }

  private tryAutoProduceAtGrid(grid: GameBoardGrid): BornResult[] {
    // With 5 items in store and 3 empty neighbours, 3 items are born.
    const store = grid.item instanceof ProduceItem ? grid.item.produceCount : 0;
    return Array.from({ length: Math.min(store, this.countEmptyNeighbours(grid)) }, () =>
      ProcessorsDispatcher.itemBorn(grid.item).setBornGrid(grid),
    );
  }

  private countEmptyNeighbours(grid: GameBoardGrid): number {
    return this.gameBoard.gridsAround(grid).filter((each) => each.isEmpty).length;
  }
}
