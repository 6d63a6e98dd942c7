import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { captureTouch } from '#framework/views/WindowRequests';
import { waitAtMost } from '#framework/waitAtMost';
import type { CardAnimationView, CurtainMove } from './CardAnimationView';

/** Maximum seconds for the animation of the curtain. Then the game continues. */
const PATIENCE = 4;

/** Closes and opens the curtain of the wish page. Code that closes it must open it again. */
@registerClass('CardAnimationViewController')
export class CardAnimationViewController extends BaseViewController<CardAnimationView> {
  private turn = 0;

  /**
   * Closes the curtain and then calls `done`, even if the curtain could not be shown.
   * Does nothing if the player has left the page since the touch.
   */
  openCurtainAnimation(done: () => void): void {
    const goOn = captureTouch();
    void this.move('Enter', done, () => goOn(() => true) ?? false);
  }

  /** Opens the curtain, then calls `done`. */
  closeCurtainAnimation(done: () => void): void {
    void this.move('Opening', done);
  }

  private async move(move: CurtainMove, done: () => void, isWanted = () => true): Promise<void> {
    this.turn += 1;
    const { turn } = this;
    await new Promise<void>((resolve) => this.showView(undefined, () => resolve()));
    if (turn === this.turn && !isWanted()) {
      this.hideView();
      return;
    }
    if (turn === this.turn) await waitAtMost(PATIENCE, 'The curtain', this.view?.move(move));
    // Skips `done` if another animation was started in the meantime.
    if (turn === this.turn) done();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CardAnimationViewController: CardAnimationViewController;
  }
}
