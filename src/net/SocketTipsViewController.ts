import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { LoadingManager } from '#framework/views/LoadingManager';
import type { ViewManager } from '#framework/views/ViewManager';
import type { SocketTipsView } from './SocketTipsView';

export interface SocketTipsOptions {
  /** User id that the window shows. */
  readonly uid?: string;
  /** A key of the text table, or the text itself. */
  readonly body: string;
  readonly showMask?: boolean;
  readonly showCloseButton?: boolean;
  /** Called when the player taps the close button, before the window closes. */
  readonly closeCallback?: () => void;
  readonly showSureButton?: boolean;
  readonly sureButtonTitle?: string;
  /** True if the confirm button destroys something. It is red then. */
  readonly isDanger?: boolean;
  /** Called when the player taps the confirm button. The tap does not close the window. */
  readonly sureButtonCallback?: () => void;
}

/** Opens a window with a message, for example after the connection was lost. */
@registerClass('SocketTipsViewController')
export class SocketTipsViewController extends BaseViewController<SocketTipsView> {
  private requestedOptions: SocketTipsOptions | undefined;
  private spinner: number | undefined;

  /** Loads the window in advance, because it must also appear without a connection. */
  override gm_init(viewManager: ViewManager): void {
    super.gm_init(viewManager);
    void this.preload(viewManager);
  }

  showViewWith(options: SocketTipsOptions): void {
    this.requestedOptions = options;
    // Blocks touches until the window is loaded, because the game may have stopped saving.
    if (!this.view?.isValid()) this.spinner ??= LoadingManager.instance?.showLoading();
    // Marks the window as visible even if it could not be loaded yet, so that `preload` shows it later.
    this.showView(options, () => {
      this.isViewVisible = this.requestedOptions !== undefined;
      if (this.view?.isValid()) this.hideSpinner();
    });
  }

  override hideView(callback?: () => void): void {
    this.requestedOptions = undefined;
    this.hideSpinner();
    super.hideView(callback);
  }

  /** Loads the window. If it was opened before it was loaded, it appears now. */
  private async preload(viewManager: ViewManager): Promise<void> {
    await retryUntilLoaded(
      'The connection window',
      () => viewManager.preloadViewController(this),
      () => true,
    );
    if (this.isViewVisible && !this.view?.isValid()) this.showView(this.requestedOptions, () => this.hideSpinner());
  }

  private hideSpinner(): void {
    LoadingManager.instance?.hideLoading(this.spinner);
    this.spinner = undefined;
  }
}
