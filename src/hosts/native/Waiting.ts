/** Whoever waits for one answer of the app. The next question ends the wait of the one before, so nobody waits for ever. */
export class Waiting<Answer> {
  private hear: ((answer: Answer) => void) | undefined;

  /** `none` is what those hear who get no answer of their own. */
  constructor(private readonly none: Answer) {}

  for(hear: (answer: Answer) => void): void {
    const before = this.hear;
    this.hear = hear;
    before?.(this.none);
  }

  answer(answer: Answer): void {
    const { hear } = this;
    this.hear = undefined;
    hear?.(answer);
  }

  /** Resolves with the answer to a question; `ask` says whether anybody has heard it. */
  ask(ask: () => boolean): Promise<Answer> {
    return new Promise((resolve) => {
      this.for(resolve);
      if (!ask()) this.answer(this.none);
    });
  }
}
