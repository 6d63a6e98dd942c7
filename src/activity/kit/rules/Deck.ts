interface DeckOptions<Saved, Result, ListField extends string, IndexField extends string> {
  /** Name of the save field for the drawn cards. It contains their list, or the ID of a table row with this list. */
  readonly listField: ListField;
  /** Save field with the index of the current card. */
  readonly indexField: IndexField;
  readonly drawList: () => Saved | undefined;
  /** Returns the cards of a saved list, or undefined if there are none. */
  readonly resultsOf: (saved: Saved) => readonly Result[] | undefined;
}

/**
 * Draws a whole list of random results ("cards"), saves it, and then uses the cards one by one. So players can't change
 * the next result by reloading the game.
 *
 *     private readonly winningDraws = new Deck(() => this.activityData, {
 *       listField: 'lotteryArr',
 *       indexField: 'lotteryArrIndex',
 *       drawList: () => [...(pick(winningDrawLists(Boolean(this.activityData?.loop)))[0] ?? [])],
 *       resultsOf: (draws) => draws,
 *     });
 */
export class Deck<Saved, Result, ListField extends string, IndexField extends string> {
  constructor(
    private readonly record: () => (Record<ListField, NoInfer<Saved>> & Record<IndexField, number>) | undefined,
    private readonly rules: DeckOptions<Saved, Result, ListField, IndexField>,
  ) {}

  get currentResult(): Result | undefined {
    return this.results[this.record()?.[this.rules.indexField] ?? 0];
  }

  /** Moves to the next card and returns it. After the last card, a new list is drawn. */
  drawNext(): Result | undefined {
    const record = this.record();
    const next: number = (record?.[this.rules.indexField] ?? 0) + 1;
    if (this.currentResult === undefined || next >= this.results.length) this.renew();
    else Object.assign(record ?? {}, { [this.rules.indexField]: next });
    return this.currentResult;
  }

  /** Draws a new list, for example at the start of an event run. */
  renew(): void {
    const list = this.rules.drawList();
    if (list === undefined) return;
    Object.assign(this.record() ?? {}, { [this.rules.listField]: list, [this.rules.indexField]: 0 });
  }

  private get results(): readonly Result[] {
    const record = this.record();
    return (record && this.rules.resultsOf(record[this.rules.listField])) ?? [];
  }
}
