import { isQuiet } from '#activity/popups/where';
import { BoardController } from '#board/registry/BoardController';
import { hushHints, isMoving } from '#board/registry/handsFree';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/TimerManager';

/** Opens a page for whoever plays at the board, as soon as his hands are free and nothing else speaks to him. */
export class PageOffer {
  private handle = 0;

  constructor(
    private readonly isDue: () => boolean,
    private readonly open: () => void,
  ) {}

  make(): void {
    if (this.handle) return;
    this.handle = Entry.getManager(TimerManager)?.loopCall(0.8, 1, () => this.look()) ?? 0;
  }

  withdraw(): void {
    Entry.getManager(TimerManager)?.cancel(this.handle);
    this.handle = 0;
  }

  private look(): void {
    // Who has left the board finds it by himself.
    if (!this.isDue() || !BoardController.inTabBoardView()) this.withdraw();
    else if (BoardController.isTabBoardViewTop() && !isMoving() && isQuiet() && hushHints()) {
      this.withdraw();
      this.open();
    }
  }
}
