import type { CardData } from '../../records/CardData';
import { sparesOf } from './spareCards';

/** Number of cards to give for one wish. */
export const MATERIALS = 3;

/** The spare cards that the player has selected. A card can be selected once for each spare copy. */
export class MatChoice {
  /** In the order of selection. */
  readonly selectedMats: CardData[] = [];
  readonly slots: (CardData | undefined)[] = Array.from({ length: MATERIALS }, () => undefined);

  get isComplete(): boolean {
    return this.selectedMats.length === MATERIALS;
  }

  timesChosen(card: CardData): number {
    return this.selectedMats.filter(({ id }) => id === card.id).length;
  }

  /** Selects a card. If that is not possible, returns the key of the text with the reason. */
  choose(card: CardData): 'no_container' | 'no_leftCard' | undefined {
    const free = this.slots.indexOf(undefined);
    if (free < 0) return 'no_container';
    if (this.timesChosen(card) >= sparesOf(card)) return 'no_leftCard';
    this.slots[free] = card;
    this.selectedMats.push(card);
    return undefined;
  }

  clear(slot: number): void {
    const card = this.slots[slot];
    if (!card) return;
    this.slots[slot] = undefined;
    this.selectedMats.splice(this.selectedMats.lastIndexOf(card), 1);
  }

  /** Removes cards that the player no longer has. Replaces the records, because a login creates new ones. */
  keepOnly(offered: readonly CardData[]): void {
    const chosen = [...this.selectedMats];
    this.selectedMats.length = 0;
    this.slots.fill(undefined);
    for (const { id } of chosen) {
      const card = offered.find((each) => each.id === id);
      if (card) this.choose(card);
    }
  }
}
