import { Entry } from '#framework/Entry';

/** The game's common prompt, as far as the link uses it. */
interface PromptController {
  showTip(text: string, action: () => void, close: undefined, button: string): void;
}

/** A message that leaves the player one button. */
export function showPrompt(text: string, button: string, action: () => void): void {
  Entry.getController<PromptController>('CommonViewController')?.showTip(text, action, undefined, button);
}
