interface DeckRules<Saved, Card, List extends string, At extends string> {
  /** The field with the list, or with the id of its row. */
  readonly list: List;
  /** The field with the place of the top card. */
  readonly at: At;
  readonly draw: () => Saved | undefined;
  /** Nothing when the tables no longer have the row. */
  readonly cards: (saved: Saved) => readonly Card[] | undefined;
}

/**
 * What comes next, fixed in the save: a list is drawn as a whole and played card by card, so no reload changes the luck.
 *
 *     readonly deck = new Deck(() => this.record, {
 *       list: 'curCycleId',
 *       at: 'curCycleNum',
 *       draw: () => pick(BingoCycleModel.modelsArray)[0]?.id,
 *       cards: (id) => BingoCycleModel.getModelById(id)?.sequence,
 *     });
 */
export class Deck<Saved, Card, List extends string, At extends string> {
  constructor(
    private readonly record: () => (Record<List, NoInfer<Saved>> & Record<At, number>) | undefined,
    private readonly rules: DeckRules<Saved, Card, List, At>,
  ) {}

  /** The top card, which counts until `drawNext`. */
  get card(): Card | undefined {
    return this.cards[this.record()?.[this.rules.at] ?? 0];
  }

  /** The next card becomes the top one; after the last one comes the first of a new list. */
  drawNext(): Card | undefined {
    const record = this.record();
    const next: number = (record?.[this.rules.at] ?? 0) + 1;
    if (this.card === undefined || next >= this.cards.length) this.renew();
    else Object.assign(record ?? {}, { [this.rules.at]: next });
    return this.card;
  }

  /** Begins a new list, as a new run does. */
  renew(): void {
    const list = this.rules.draw();
    if (list === undefined) return;
    Object.assign(this.record() ?? {}, { [this.rules.list]: list, [this.rules.at]: 0 });
  }

  private get cards(): readonly Card[] {
    const record = this.record();
    return (record && this.rules.cards(record[this.rules.list])) ?? [];
  }
}
