import type { CardData } from '../../records/CardData';
import { countSpares } from './spareCards';

/** Number of cards to give for one wish. */
export const MATERIAL_COUNT = 3;

/** The spare cards that the player has selected. A card can be selected once for each spare copy. */
export class MatChoice {
  /** Selected cards, without the empty slots. A card can be in the list several times. */
  readonly selectedMats: CardData[] = [];
  readonly slots: (CardData | undefined)[] = Array.from({ length: MATERIAL_COUNT }, () => undefined);

  get isComplete(): boolean {
    return this.selectedMats.length === MATERIAL_COUNT;
  }

  timesChosen(card: CardData): number {
    return this.selectedMats.filter(({ id }) => id === card.id).length;
  }

  /** Selects a card. If that is not possible, returns the key of the text with the reason. */
  choose(card: CardData): 'no_container' | 'no_leftCard' | undefined {
    const emptySlot = this.slots.indexOf(undefined);
    if (emptySlot < 0) return 'no_container';
    if (this.timesChosen(card) >= countSpares(card)) return 'no_leftCard';
    this.slots[emptySlot] = card;
    this.selectedMats.push(card);
    return undefined;
  }

  clear(slot: number): void {
    const card = this.slots[slot];
    if (!card) return;
    this.slots[slot] = undefined;
    this.selectedMats.splice(this.selectedMats.lastIndexOf(card), 1);
  }

  /**
   * Removes cards of which the player has too few spare copies. Takes the other cards from `offered`, because a login
   * can create new `CardData` objects.
   */
  update(offered: readonly CardData[]): void {
    const chosen = [...this.selectedMats];
    this.selectedMats.length = 0;
    this.slots.fill(undefined);
    for (const { id } of chosen) {
      const card = offered.find((each) => each.id === id);
      if (card) this.choose(card);
    }
  }
}
