import type { BaseViewController } from './BaseViewController';
import { showAndWait } from './showAndWait';

/**
 * Asks the player one question at a time in a window.
 * A second call returns undefined while the first one is unanswered. So the player cannot confirm, and pay for, the
 * same thing twice.
 */
export class WindowPrompt<Answer> {
  private isAsked = false;
  private answer: Answer | undefined;

  constructor(private readonly window: BaseViewController) {}

  /**
   * Returns the answer when the window has closed, so that the caller can open the next one. undefined if the player
   * has closed it without an answer.
   */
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
