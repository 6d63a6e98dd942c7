import type { Point } from '#engine/math';
import type { PromptView } from '../cells/PromptView';
import { GameBoardGridLayer } from './GameBoardGridLayer';

/** The small symbols on the items, such as level, countdown and tick. */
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

  /** Hides the symbols until the next refresh of the cell. */
  temporaryHidePromptAt(vector: Point): void {
    this.promptAt(vector)?.reset();
  }
}
