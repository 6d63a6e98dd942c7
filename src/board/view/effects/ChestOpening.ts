import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BornResult } from '#board/rules/BornResult';
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import type { GameBoardLayer } from '../layers/GameBoardLayer';
import type { FrameAnimations } from './FrameAnimations';

export type ChestCallback = (result: BornResult, gone: Promise<void>) => void;

/** A chest opens, the player chooses what it shall hold, and it vanishes. The animation layer owns it. */
export class ChestOpening {
  constructor(
    private readonly layer: GameBoardLayer,
    private readonly frames: FrameAnimations,
  ) {}

  /** `chosen` hears of the choice at once, and of the chest's end; a player who does not choose gets his chest back. */
  async open(template: string, grid: GameBoardGrid, chosen: ChestCallback): Promise<void> {
    const { vector, item: chest } = grid;
    const skeleton = this.frames.showFrameAnimationAtVector(template, vector)?.getComponentInChildren(Skeleton);
    if (!skeleton) return;
    // No finger can lift it, or lay something else there.
    grid.isAnimating = true;
    await playUntilOpen(skeleton);
    const close = async (hasChosen: boolean) => {
      if (hasChosen) await skeleton.play('disappear');
      this.frames.hideFrameAnimationAtVector(template, vector);
      grid.isAnimating = false;
      if (!hasChosen) this.restore(vector);
    };
    // It may have been sold meanwhile, or its board is gone.
    const isThere = grid.item === chest && this.layer.isValid();
    const gone: Promise<void> = isThere
      ? this.choose(grid, (result) => chosen(result, gone)).then(close)
      : close(false);
    await gone;
  }

  private async choose(grid: GameBoardGrid, chosen: (result: BornResult) => void): Promise<boolean> {
    return (await Entry.getController('CustomBoxViewController')?.chooseFromItem(grid, chosen)) ?? false;
  }

  private restore(vector: Point): void {
    const { boardView } = this.layer;
    if (!boardView.isValid()) return;
    boardView.itemLayer.itemAt(vector)?.show();
    boardView.refreshGridItems(vector);
    boardView.refreshGridDisplay(vector);
  }
}

/** The lid is up; a skeleton without that event is open at its end. */
function playUntilOpen(skeleton: Skeleton): Promise<void> {
  return new Promise((resolve) => {
    skeleton.onEvent = (event) => {
      if (event === 'open') resolve();
    };
    void skeleton.play('open').then(() => resolve());
    skeleton.addAnimation('idle_open', true);
  });
}
