import type { BaseViewController } from './BaseViewController';
import { showAndWait } from './showAndWait';

/**
 * What a window asks, one question at a time: a window may be long on its way, and whoever asks meanwhile gets no answer.
 * So a "yes" is given, and paid for, once.
 */
export class WindowPrompt<Answer> {
  private isAsked = false;
  private answer: Answer | undefined;

  constructor(private readonly window: BaseViewController) {}

  /** Known once the window has closed, so the answer may open the next one; nothing when it closed without one. */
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
