/*
 * Runs a callback after the view has disappeared, at most once for each time it is set.
 */
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RainbowAnimView } from './RainbowAnimView';

@viewController('RainbowAnimViewController')
export class RainbowAnimViewController extends BaseViewController<RainbowAnimView> {
  /** Called once when the view has closed. */
  closeViewCall: (() => void) | undefined;

  override viewDidDisappear(): void {
    const { closeViewCall } = this;
    // Cleared before the call, so a callback that sets a new one does not lose it.
    this.closeViewCall = undefined;
    closeViewCall?.();
  }
}
