import { Entry } from '#framework/Entry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { LoadingManager } from '#framework/views/LoadingManager';

/**
 * Opens a window that the player must see, and blocks touches until then. Calls `showOther` if the window does not open, for
 * example because its files cannot be loaded. Use the connection window there, which is loaded at the start of the game.
 */
export function showOrReplace(window: BaseViewController | undefined, arg: unknown, showOther: () => void): void {
  if (!window) {
    showOther();
    return;
  }
  const spinner = LoadingManager.instance?.showLoading();
  window.showView(arg, () => {
    if (!window.isViewVisible) showOther();
    LoadingManager.instance?.hideLoading(spinner);
  });
}

/** Shows a message with one button. */
export function showPrompt(text: string, button: string, action: () => void): void {
  const prompt = Entry.getController('CommonViewController');
  showOrReplace(prompt, { tip: text, greenBtnText: button, greenBtnCall: action }, () => {
    const connectionWindow = Entry.getController('SocketTipsViewController');
    const answer = () => {
      // Stays open during the start of the game, because not every runtime can close the game.
      if (prompt) connectionWindow?.hideView();
      action();
    };
    connectionWindow?.showViewWith({
      body: text,
      showSureButton: true,
      sureButtonTitle: button,
      sureButtonCallback: answer,
    });
  });
}
