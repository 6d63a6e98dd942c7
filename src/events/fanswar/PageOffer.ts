import { isOpeningView, isQuiet } from '#activity/popups/where';
import { BoardController } from '#board/registry/BoardController';
import { hushHints, isMoving } from '#board/registry/handsFree';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/TimerManager';

/** Opens a page by itself, as soon as the player's hands are free and nothing else speaks to him. */
export class PageOffer {
  private handle = 0;

  constructor(
    private readonly isDue: () => boolean,
    private readonly open: () => void,
    /** Who is elsewhere finds it by himself. */
    private readonly isNear = () => BoardController.inTabBoardView(),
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
    if (!this.isDue() || !this.isNear()) this.withdraw();
    else if (!isMoving() && !isOpeningView() && isQuiet() && hushHints()) {
      this.withdraw();
      this.open();
    }
  }
}
