import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { BornActionResult } from '#board/items/ItemDefine';
import type { BornResult } from '#board/rules/BornResult';
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import type { GameBoardLayer } from '../layers/GameBoardLayer';
import type { FrameAnimations } from './FrameAnimations';

/** A chest opens, the player chooses what it shall hold, and it vanishes. The animation layer owns it. */
export class ChestOpening {
  constructor(
    private readonly layer: GameBoardLayer,
    private readonly frames: FrameAnimations,
  ) {}

  /** `opened` is told after the chest has gone; a player who does not choose gets his chest back. */
  async open(template: string, grid: GameBoardGrid, opened: (result: BornResult) => void): Promise<void> {
    const { vector } = grid;
    const node = this.frames.showFrameAnimationAtVector(template, vector);
    const skeleton = node?.getComponentInChildren(Skeleton);
    if (!skeleton) return;
    await untilOpen(skeleton);
    const result = await this.choose(grid);
    if (result?.actionResult !== BornActionResult.Success) {
      this.frames.hideFrameAnimationAtVector(template, vector);
      this.restore(vector);
      return;
    }
    await skeleton.play('disappear');
    this.frames.hideFrameAnimationAtVector(template, vector);
    opened(result);
  }

  private async choose(grid: GameBoardGrid): Promise<BornResult | undefined> {
    const dialog = Entry.getController('CustomBoxViewController');
    try {
      return await dialog?.chooseFromItem(grid);
    } catch (error) {
      Logger.error('The choice of a chest failed.', error);
      return undefined;
    }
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
function untilOpen(skeleton: Skeleton): Promise<void> {
  return new Promise((resolve) => {
    skeleton.onEvent = (event) => {
      if (event === 'open') resolve();
    };
    void skeleton.play('open').then(() => resolve());
    skeleton.addAnimation('idle_open', true);
  });
}
