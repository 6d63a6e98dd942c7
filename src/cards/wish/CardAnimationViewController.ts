import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { captureTouch } from '#framework/views/WindowRequests';
import type { CardAnimationView, CurtainAnimation } from './CardAnimationView';

/** Maximum seconds for the animation of the curtain. Then the game continues. */
const TIMEOUT_SECONDS = 4;

/**
 * Moves the curtain that covers the screen when the wish page opens or closes. After `openCurtainAnimation` has covered
 * the screen, call `closeCurtainAnimation` to uncover it.
 */
@registerClass('CardAnimationViewController')
export class CardAnimationViewController extends BaseViewController<CardAnimationView> {
  private animationNumber = 0;

  /**
   * Covers the screen with the curtain, then calls `done`. `done` is not called if the player has left the page before
   * the curtain appears.
   */
  openCurtainAnimation(done: () => void): void {
    const continueTouch = captureTouch();
    void this.playAnimation('Enter', done, () => continueTouch(() => true) ?? false);
  }

  /** Uncovers the screen, then calls `done`. */
  closeCurtainAnimation(done: () => void): void {
    void this.playAnimation('Opening', done);
  }

  private async playAnimation(animation: CurtainAnimation, done: () => void, isWanted = () => true): Promise<void> {
    this.animationNumber += 1;
    const { animationNumber } = this;
    await new Promise<void>((resolve) => this.showView(undefined, () => resolve()));
    if (animationNumber === this.animationNumber && !isWanted()) {
      this.hideView();
      return;
    }
    if (animationNumber === this.animationNumber)
      await waitAtMost(TIMEOUT_SECONDS, 'The animation of the curtain', this.view?.play(animation));
    // Skips `done` if another animation was started in the meantime.
    if (animationNumber === this.animationNumber) done();
  }
}
