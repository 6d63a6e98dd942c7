import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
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
  /** Without a connection it is too late to load the tip. */
  override gm_init(viewManager: ViewManager): void {
    super.gm_init(viewManager);
    viewManager
      .preloadViewController(this)
      .catch((error) => Logger.error('The connection tip could not be loaded ahead.', error));
  }

  showViewWith(options: SocketTipsOptions): void {
    this.showView(options);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SocketTipsViewController: SocketTipsViewController;
  }
}
