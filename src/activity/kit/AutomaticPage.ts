import { canOpenWindowNow } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/TimerManager';

interface Place {
  /** The player can be interrupted here; by default at a board. */
  readonly isNear?: () => boolean;
  /** Waits for a player who is elsewhere; else he finds it by himself. */
  readonly waits?: boolean;
}

/** Opens a page by itself, as soon as the player's hands are free and nothing else speaks to him. */
export class AutomaticPage {
  private handle = 0;

  constructor(
    private readonly isDue: () => boolean,
    private readonly open: () => void,
    private readonly place: Place = {},
  ) {}

  openWhenIdle(): void {
    if (this.handle) return;
    this.handle = Entry.getManager(TimerManager)?.loopCall(0.8, 1, () => this.look()) ?? 0;
  }

  cancel(): void {
    Entry.getManager(TimerManager)?.cancel(this.handle);
    this.handle = 0;
  }

  private look(): void {
    const { isNear = () => BoardController.inTabBoardView(), waits = false } = this.place;
    if (!this.isDue() || !(waits || isNear())) this.cancel();
    else if (isNear() && canOpenWindowNow()) {
      this.cancel();
      this.open();
    }
  }
}
