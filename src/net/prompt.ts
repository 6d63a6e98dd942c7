import { Entry } from '#framework/Entry';

/** Shows a message with one button. Uses the connection window if the normal prompt does not exist yet. */
export function showPrompt(text: string, button: string, action: () => void): void {
  const prompt = Entry.getController('CommonViewController');
  if (prompt) prompt.showTip(text, action, undefined, button);
  else {
    Entry.getController('SocketTipsViewController')?.showViewWith({
      body: text,
      showSureButton: true,
      sureButtonTitle: button,
      sureButtonCallback: action,
    });
  }
}
