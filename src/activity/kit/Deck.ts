interface DeckRules<Saved, Card, List extends string, At extends string> {
  /** Name of the save field for the drawn cards. It contains their list, or the ID of a table row with this list. */
  readonly list: List;
  /** Save field with the index of the current card. */
  readonly at: At;
  readonly draw: () => Saved | undefined;
  /** Returns the cards of a saved list, or undefined if there are none. */
  readonly cards: (saved: Saved) => readonly Card[] | undefined;
}

/**
 * Draws a whole list of random results ("cards"), saves it, and then uses the cards one by one. So players can't change
 * the next result by reloading the game.
 *
 *     readonly deck = new Deck(() => this.record, {
 *       list: 'curCycleId',
 *       at: 'curCycleNum',
 *       draw: () => pick(BingocycleModel.modelsArray)[0]?.id,
 *       cards: (id) => BingocycleModel.getModelById(id)?.type,
 *     });
 */
export class Deck<Saved, Card, List extends string, At extends string> {
  constructor(
    private readonly record: () => (Record<List, NoInfer<Saved>> & Record<At, number>) | undefined,
    private readonly rules: DeckRules<Saved, Card, List, At>,
  ) {}

  get card(): Card | undefined {
    return this.cards[this.record()?.[this.rules.at] ?? 0];
  }

  /** Moves to the next card and returns it. After the last card, a new list is drawn. */
  drawNext(): Card | undefined {
    const record = this.record();
    const next: number = (record?.[this.rules.at] ?? 0) + 1;
    if (this.card === undefined || next >= this.cards.length) this.renew();
    else Object.assign(record ?? {}, { [this.rules.at]: next });
    return this.card;
  }

  /** Draws a new list, for example at the start of an event run. */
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
