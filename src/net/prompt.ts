import { Entry } from '#framework/Entry';

/** A message that leaves the player one button. During start-up only the connection's own tip is there to show it. */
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
