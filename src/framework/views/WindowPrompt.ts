import type { BaseViewController } from './BaseViewController';
import { showAndWait } from './showAndWait';

/**
 * Asks the player one question at a time in a window.
 * `ask` returns undefined while an earlier question is open. So the player cannot confirm the same thing twice.
 */
export class WindowPrompt<Answer> {
  private isAsked = false;
  private answer: Answer | undefined;

  constructor(private readonly window: BaseViewController) {}

  /** Returns the answer after the window has closed. undefined if there is none. */
  async ask(arg?: unknown): Promise<Answer | undefined> {
    if (this.isAsked) return undefined;
    this.isAsked = true;
    this.answer = undefined;
    try {
      await showAndWait(this.window, arg);
      return this.answer;
    } finally {
      this.isAsked = false;
    }
  }

  reply(answer: Answer): void {
    this.answer = answer;
    this.window.hideView();
  }
}
