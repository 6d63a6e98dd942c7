import { Entry } from '#framework/Entry';

/** The game's common prompt, as far as the link uses it. */
interface PromptController {
  showTip(text: string, action: () => void, close: undefined, button: string): void;
}

/** A message that leaves the player one button. During start-up only the connection's own tip is there to show it. */
export function showPrompt(text: string, button: string, action: () => void): void {
  const prompt = Entry.getController<PromptController>('CommonViewController');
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
