/** Holds the callback for one answer of the app. A new callback replaces the old one, which then gets `noAnswer`. */
export class PendingAnswer<Answer> {
  private hear: ((answer: Answer) => void) | undefined;

  constructor(private readonly noAnswer: Answer) {}

  onAnswer(hear: (answer: Answer) => void): void {
    const before = this.hear;
    this.hear = hear;
    before?.(this.noAnswer);
  }

  answer(answer: Answer): void {
    const { hear } = this;
    this.hear = undefined;
    hear?.(answer);
  }

  /** Calls `ask` and resolves with the app's answer. If `ask` returns false, resolves with `noAnswer`. */
  ask(ask: () => boolean): Promise<Answer> {
    return new Promise((resolve) => {
      this.onAnswer(resolve);
      if (!ask()) this.answer(this.noAnswer);
    });
  }
}
