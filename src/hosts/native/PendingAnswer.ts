/** Holds the callback for one answer of the app. A new callback replaces the old one, which then gets `noAnswer`. */
export class PendingAnswer<Answer> {
  private callback: ((answer: Answer) => void) | undefined;

  constructor(private readonly noAnswer: Answer) {}

  onAnswer(callback: (answer: Answer) => void): void {
    const oldCallback = this.callback;
    this.callback = callback;
    oldCallback?.(this.noAnswer);
  }

  answer(answer: Answer): void {
    const { callback } = this;
    this.callback = undefined;
    callback?.(answer);
  }

  /** Calls `send` and resolves with the app's answer. If `send` returns false, resolves with `notSent`. */
  request(send: () => boolean, notSent = this.noAnswer): Promise<Answer> {
    return new Promise((resolve) => {
      this.onAnswer(resolve);
      if (!send()) this.answer(notSent);
    });
  }
}
