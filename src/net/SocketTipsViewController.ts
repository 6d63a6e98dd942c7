import { registerClass } from '#framework/registry';
import { retryUntilLoaded } from '#framework/retryUntilLoaded';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { ViewManager } from '#framework/views/ViewManager';
import type { SocketTipsView } from './SocketTipsView';

export interface SocketTipsOptions {
  /** The player's user id. */
  readonly uid?: string;
  /** A key of the text table, or the text itself. */
  readonly body: string;
  readonly showMask?: boolean;
  readonly showCloseButton?: boolean;
  /** Before the tip hides. */
  readonly closeCallback?: () => void;
  readonly showSureButton?: boolean;
  readonly sureButtonTitle?: string;
  /** The tip stays until this hides it. */
  readonly sureButtonCallback?: () => void;
}

/** Asks the player what to do when the connection cannot go on by itself. */
@registerClass('SocketTipsViewController')
export class SocketTipsViewController extends BaseViewController<SocketTipsView> {
  private requestedOptions: SocketTipsOptions | undefined;

  /** Without a connection it is too late to load the tip. */
  override gm_init(viewManager: ViewManager): void {
    super.gm_init(viewManager);
    void this.preload(viewManager);
  }

  showViewWith(options: SocketTipsOptions): void {
    this.requestedOptions = options;
    // Without its file it counts as shown all the same: nobody has to ask once more.
    this.showView(options, () => {
      this.isViewVisible = this.requestedOptions !== undefined;
    });
  }

  override hideView(callback?: () => void): void {
    this.requestedOptions = undefined;
    super.hideView(callback);
  }

  /** Whoever wanted to show it before it was there sees it now. */
  private async preload(viewManager: ViewManager): Promise<void> {
    await retryUntilLoaded(
      'The connection tip',
      () => viewManager.preloadViewController(this),
      () => true,
    );
    if (this.isViewVisible && !this.view?.isValid()) this.showView(this.requestedOptions);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SocketTipsViewController: SocketTipsViewController;
  }
}
