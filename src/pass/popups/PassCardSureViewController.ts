import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { PassCardSureView } from './PassCardSureView';

/** Opens a prompt before the player closes the last offer of a pass. */
@registerClass('PassCardSureViewController')
export class PassCardSureViewController extends BaseViewController<PassCardSureView> {
  private isDeclined = false;

  /**
   * Asks whether the player really wants to decline the offer. Resolves if the player keeps it or just closes the
   * prompt. Rejects if the player declines it.
   */
  async showViewSignal(): Promise<void> {
    // Declines the offer if the prompt can't open. Otherwise the player could not close the offer.
    this.isDeclined = true;
    await showAndWait(this);
    if (this.isDeclined) throw new Error('User cancel');
  }

  override viewWillAppear(): void {
    this.isDeclined = false;
  }

  /** Keeps the offer if the prompt was cancelled before it opened. */
  override viewDidNotAppear(_arg: unknown, error?: unknown): void {
    if (!error) this.isDeclined = false;
  }

  onThink(): void {
    this.hideView();
  }

  onCancel(): void {
    this.isDeclined = true;
    this.hideView();
  }
}
