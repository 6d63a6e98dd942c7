import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { captureTouch } from '#framework/views/WindowRequests';
import { waitAtMost } from '#framework/waitAtMost';
import type { CardAnimationView, CurtainMove } from './CardAnimationView';

/** Seconds; a curtain that hangs longer is taken as moved. */
const PATIENCE = 4;

/** The curtain before the tent of the wishes. Whoever closes it also opens it again. */
@registerClass('CardAnimationViewController')
export class CardAnimationViewController extends BaseViewController<CardAnimationView> {
  private turn = 0;

  /**
   * Covers the screen; `done` is called behind the curtain, also when it could not be shown. It does not fall any more
   * before a player who has gone on.
   */
  openCurtainAnimation(done: () => void): void {
    const goOn = captureTouch();
    void this.move('Enter', done, () => goOn(() => true) ?? false);
  }

  /** Draws the curtain away. */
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
    // A later call has taken the place of this one.
    if (turn === this.turn) done();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CardAnimationViewController: CardAnimationViewController;
  }
}
