import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BornResult } from '#board/rules/BornResult';
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import type { GameBoardLayer } from '../layers/GameBoardLayer';
import type { FrameAnimations } from './FrameAnimations';

export type ChestCallback = (result: BornResult, animationEnd: Promise<void>) => void;

/** The animation of a chest that opens, so that the player can choose an item. */
export class ChestOpening {
  constructor(
    private readonly layer: GameBoardLayer,
    private readonly frames: FrameAnimations,
  ) {}

  /**
   * Opens the chest in a cell with an animation. `onChosen` receives the choice, and a promise for the end of the
   * animation. If the player chooses nothing, the chest stays on the board.
   */
  async open(template: string, grid: GameBoardGrid, onChosen: ChestCallback): Promise<void> {
    const { vector, item: chest } = grid;
    const skeleton = this.frames.showFrameAnimationAtVector(template, vector)?.getComponentInChildren(Skeleton);
    if (!skeleton) return;
    // During the animation, the chest can't be dragged, and no item can be dropped on it.
    grid.isAnimating = true;
    await playUntilOpen(skeleton);
    const close = async (hasChosen: boolean) => {
      if (hasChosen) await skeleton.play('disappear');
      this.frames.hideFrameAnimationAtVector(template, vector);
      grid.isAnimating = false;
      if (!hasChosen) this.restore(vector);
    };
    // The chest may have left the board during the animation.
    const isOnBoard = grid.item === chest && this.layer.isValid();
    const animationEnd: Promise<void> = isOnBoard
      ? this.choose(grid, (result) => onChosen(result, animationEnd)).then(close)
      : close(false);
    await animationEnd;
  }

  private async choose(grid: GameBoardGrid, onChosen: (result: BornResult) => void): Promise<boolean> {
    return (await Entry.getController('CustomBoxViewController')?.chooseFromItem(grid, onChosen)) ?? false;
  }

  private restore(vector: Point): void {
    const { boardView } = this.layer;
    if (!boardView.isValid()) return;
    boardView.itemLayer.itemAt(vector)?.show();
    boardView.refreshGridItems(vector);
    boardView.refreshGridDisplay(vector);
  }
}

/** Resolves at the skeleton's event "open", or at the end of the animation if there is no such event. */
function playUntilOpen(skeleton: Skeleton): Promise<void> {
  return new Promise((resolve) => {
    skeleton.onEvent = (event) => {
      if (event === 'open') resolve();
    };
    void skeleton.play('open').then(() => resolve());
    skeleton.addAnimation('idle_open', true);
  });
}
