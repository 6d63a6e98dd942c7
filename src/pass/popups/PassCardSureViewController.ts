import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { PassCardSureView } from './PassCardSureView';

/** Asks once more before an offer of earned rewards is given up. */
@registerClass('PassCardSureViewController')
export class PassCardSureViewController extends BaseViewController<PassCardSureView> {
  private givesUp = false;

  /** Resolves when the player wants to think about it, also when he just closes the question; rejects when he gives up. */
  async showViewSignal(): Promise<void> {
    // A question that does not open keeps nobody.
    this.givesUp = true;
    await showAndWait(this);
    if (this.givesUp) throw new Error('User cancel');
  }

  override viewWillAppear(): void {
    this.givesUp = false;
  }

  /** He has touched something else before it came. */
  override viewNeverCame(_arg: unknown, error?: unknown): void {
    if (!error) this.givesUp = false;
  }

  onThink(): void {
    this.hideView();
  }

  onCancel(): void {
    this.givesUp = true;
    this.hideView();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    PassCardSureViewController: PassCardSureViewController;
  }
}
