import type { Point } from '#engine/math';
import type { PromptView } from '../cells/PromptView';
import { GameBoardGridLayer } from './GameBoardGridLayer';

/** The small marks on the items: energy, level, tick, clock bars. */
export class GameBoardPromptLayer extends GameBoardGridLayer {
  private readonly promptViews: PromptView[] = [];

  addPrompt(promptView: PromptView): void {
    this.promptViews.push(promptView);
    this.addGrid(promptView.boundNode);
  }

  promptAt(vector: Point): PromptView | null {
    const index = this.indexOf(vector);
    return index === undefined ? null : (this.promptAtIndex(index) ?? null);
  }

  promptAtIndex(index: number): PromptView | undefined {
    return this.promptViews[index];
  }

  refreshPromptAt(vector: Point): void {
    this.promptAt(vector)?.reload();
  }

  /** Until the cell's next refresh. */
  temporaryHidePromptAt(vector: Point): void {
    this.promptAt(vector)?.reset();
  }
}
