import { randomElement } from '#framework/utils/lists';
import { drawCard } from '#server/cards/draw';
import { doesWishComeTrue, raiseLuck } from '#server/cards/luck';
import { number, type Row } from '../loadTables';
import { tables } from './world';

/** A card of the album. `count` is the number of copies that the player has. */
export interface Card {
  readonly row: { readonly level: number; readonly groupId: string; readonly salePrice: number };
  count: number;
}

/** Number of spare cards that a wish costs. */
const WISH_PRICE = 3;

/** A card album of a simulated player. The odds are those of the local game server. */
export class Album {
  drawn = 0;
  /** Number of added cards that were new to the album. */
  newCards = 0;
  wishes = 0;
  granted = 0;
  readonly groups: readonly (readonly Card[])[];
  private readonly cards: readonly Card[];
  private luck = 0;

  constructor(
    groups: readonly string[],
    rows: readonly Row<'maincards' | 'seasoncards'>[],
    private readonly random: () => number,
  ) {
    this.cards = rows
      .filter(({ groupId }) => groups.includes(groupId))
      .map(({ groupId, level, salePrice }) => {
        return { row: { groupId, level: number(level), salePrice: number(salePrice) }, count: 0 };
      });
    this.groups = groups.map((id) => this.cards.filter(({ row }) => row.groupId === id));
  }

  private add(card: Card | undefined): void {
    if (!card) return;
    this.drawn++;
    if (!card.count) this.newCards++;
    card.count++;
  }

  /** Opens a card box. `odds` has a weight for each number of stars. */
  open(odds: readonly number[]): void {
    this.add(drawCard(this.cards, odds, this.random(), this.random()));
  }

  /** Adds a random card with this number of stars. */
  addAny(stars: number): void {
    const cards = this.cards.filter(({ row }) => row.level === stars);
    this.add(randomElement(cards, this.random));
  }

  get full(): number {
    return this.groups.filter((cards) => cards.every(({ count }) => count)).length;
  }

  /**
   * Makes a wish: gives away the three spare cards with the fewest stars for a chance to get a missing card. If the
   * wish is refused, the player gets a random card by `odds` instead.
   */
  wish(odds: readonly number[]): void {
    const byStars = (a: Card, b: Card) => a.row.level - b.row.level;
    const spare = this.cards.flatMap((card) => Array<Card>(Math.max(0, card.count - 1)).fill(card)).sort(byStars);
    const [lacking] = this.groups
      .map((cards) => cards.filter(({ count }) => !count))
      .filter((cards) => cards.length)
      .sort((a, b) => a.length - b.length);
    const [target] = [...(lacking ?? [])].sort(byStars);
    if (spare.length < WISH_PRICE || !target) return;
    const given = spare.slice(0, WISH_PRICE);
    for (const card of given) card.count--;
    this.wishes++;
    const weight = number(tables.wishCards[target.row.level - 1]?.weight);
    if (doesWishComeTrue(this.luck, weight, this.random())) {
      this.luck = 0;
      this.granted++;
      this.add(target);
      return;
    }
    this.luck = raiseLuck(this.luck, given);
    this.open(odds);
  }
}
