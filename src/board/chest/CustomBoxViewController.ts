import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { BornResult } from '../rules/BornResult';
import type { CustomBoxView } from './CustomBoxView';

export interface ChestChoice {
  readonly grid: GameBoardGrid;
  /** Called once, however the window ends. */
  readonly fn: (result: BornResult) => void;
}

/** Lets the player choose what a chest holds. */
@registerClass('CustomBoxViewController')
export class CustomBoxViewController extends BaseViewController<CustomBoxView> {
  chooseFromItem(grid: GameBoardGrid): Promise<BornResult> {
    return new Promise((fn) => {
      this.viewManager?.showView(this, { grid, fn } satisfies ChestChoice, (_opened, error) => {
        // The chest must come back to the board when its window cannot open.
        if (error) fn(cancelled(grid));
      });
    });
  }
}

export const cancelled = (grid: GameBoardGrid): BornResult =>
  BornResult.failure().setBornGrid(grid).setDescription('Cancel choose!');

declare module '#framework/Controllers' {
  interface Controllers {
    CustomBoxViewController: CustomBoxViewController;
  }
}
