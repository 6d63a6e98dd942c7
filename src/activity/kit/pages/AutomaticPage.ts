import { canOpenWindowNow } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/time/TimerManager';

interface OpeningOptions {
  /** Returns true if the player is where the page may open. By default, this is the tab of the board. */
  readonly canOpenHere?: () => boolean;
  /** True to keep waiting while the player is somewhere else. By default, the page is then skipped. */
  readonly keepsWaiting?: boolean;
}

/** Opens a page automatically, as soon as the player is idle and no window or tutorial is open. */
export class AutomaticPage {
  private handle = 0;

  constructor(
    private readonly isDue: () => boolean,
    private readonly open: () => void,
    private readonly options: OpeningOptions = {},
  ) {}

  openWhenIdle(): void {
    if (this.handle) return;
    this.handle = Entry.getManager(TimerManager)?.loopCall(0.8, 1, () => this.openIfPossible()) ?? 0;
  }

  cancel(): void {
    Entry.getManager(TimerManager)?.cancel(this.handle);
    this.handle = 0;
  }

  private openIfPossible(): void {
    const { canOpenHere = () => BoardController.inTabBoardView(), keepsWaiting = false } = this.options;
    if (!this.isDue() || !(keepsWaiting || canOpenHere())) this.cancel();
    else if (canOpenHere() && canOpenWindowNow()) {
      this.cancel();
      this.open();
    }
  }
}
