import { guideManager } from '#common/guides';
import { AsyncQueue } from '#framework/async/AsyncQueue';
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BornResult } from '../rules/BornResult';
import type { CustomBoxView } from './CustomBoxView';

export interface ChestOptions {
  readonly grid: GameBoardGrid;
  /** Called as soon as the player confirms the choice. */
  readonly onChosen: (result: BornResult) => void;
  /** Called once, when the window has closed or did not open. `hasChosen` is false if the player has chosen nothing. */
  readonly onClosed: (hasChosen: boolean) => void;
}

/** Opens the window in which the player chooses an item from a chest. */
@registerClass('CustomBoxViewController')
export class CustomBoxViewController extends BaseViewController<CustomBoxView> {
  private readonly queue = new AsyncQueue('The choice of a chest');

  /**
   * Opens the window of a chest, and calls `onChosen` as soon as the player has chosen an item. Resolves with false if
   * the player has chosen nothing.
   */
  async chooseFromItem(grid: GameBoardGrid, onChosen: (result: BornResult) => void): Promise<boolean> {
    return (await this.queue.enqueue(() => this.choose(grid, onChosen))) ?? false;
  }

  private async choose(grid: GameBoardGrid, onChosen: (result: BornResult) => void): Promise<boolean> {
    // A tutorial may have started while the chest was opening. The window would cover what the tutorial shows.
    if (guideManager()?.isExecuteForceGuide()) return false;
    return new Promise((resolve) => {
      this.showView({ grid, onChosen, onClosed: resolve } satisfies ChestOptions);
    });
  }

  /** Called if the window did not open. Nothing was chosen, so the chest stays on the board. */
  override viewDidNotAppear({ onClosed: closed }: ChestOptions): void {
    closed(false);
  }
}
