import type { CardData } from '../../records/CardData';
import { sparesOf } from './spareCards';

/** A wish takes so many cards. */
export const MATERIALS = 3;

/** Which spare cards the player has put on the table; a card lies there once for each copy. */
export class MatChoice {
  /** In the order in which they were chosen. */
  readonly selectedMats: CardData[] = [];
  readonly slots: (CardData | undefined)[] = Array.from({ length: MATERIALS }, () => undefined);

  get isComplete(): boolean {
    return this.selectedMats.length === MATERIALS;
  }

  timesChosen(card: CardData): number {
    return this.selectedMats.filter(({ id }) => id === card.id).length;
  }

  /** The key of the text that tells why it cannot be chosen. */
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

  /** What has been given away meanwhile leaves the table; a login has brought new records. */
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
