interface Turn {
  /** Its window still stands there; one that was destroyed without closing does not. */
  isOpen(): boolean;
}

/** One window at a time opens by itself: flows that run side by side wait here for each other. */
export class PopupTurn {
  private static holder: Turn | undefined;
  private static waiting: (() => void)[] = [];

  /** At once when no such window is open, else when it has gone. */
  static whenFree(run: () => void): void {
    PopupTurn.waiting.push(run);
    if (PopupTurn.holder && !PopupTurn.holder.isOpen()) PopupTurn.holder = undefined;
    PopupTurn.next();
  }

  /** Gives the function that ends the turn; it may be called more than once. */
  static take(isOpen: () => boolean): () => void {
    const turn: Turn = { isOpen };
    PopupTurn.holder = turn;
    return () => {
      if (PopupTurn.holder !== turn) return;
      PopupTurn.holder = undefined;
      PopupTurn.next();
    };
  }

  private static next(): void {
    while (!PopupTurn.holder && PopupTurn.waiting.length) PopupTurn.waiting.shift()?.();
  }
}
