import { AsyncQueue } from '#framework/AsyncQueue';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BornResult } from '../rules/BornResult';
import type { CustomBoxView } from './CustomBoxView';

export interface ChestOptions {
  readonly grid: GameBoardGrid;
  /** In the moment of the choice. */
  readonly onChosen: (result: BornResult) => void;
  /** Called once, when the window has gone: whether the player has chosen. */
  readonly onClosed: (hasChosen: boolean) => void;
}

/** Lets the player choose what a chest holds. */
@registerClass('CustomBoxViewController')
export class CustomBoxViewController extends BaseViewController<CustomBoxView> {
  private readonly queue = new AsyncQueue('The choice of a chest');

  /**
   * `onChosen` hears of the choice at once; the promise tells whether there was one, when the window has gone. Whoever has
   * opened two chests chooses from one after the other.
   */
  async chooseFromItem(grid: GameBoardGrid, chosen: (result: BornResult) => void): Promise<boolean> {
    return (await this.queue.enqueue(() => this.choose(grid, chosen))) ?? false;
  }

  private choose(grid: GameBoardGrid, chosen: (result: BornResult) => void): Promise<boolean> {
    return new Promise((closed) => {
      this.showView({ grid, onChosen: chosen, onClosed: closed } satisfies ChestOptions);
    });
  }

  /** The chest must come back to the board. */
  override viewNeverCame({ onClosed: closed }: ChestOptions): void {
    closed(false);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CustomBoxViewController: CustomBoxViewController;
  }
}
