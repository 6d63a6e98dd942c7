import { randomElement } from '#framework/utils/lists';
import { number, type Row } from '../loadTables';
import { tables } from './world';

export type Card = Row<'maincards' | 'seasoncards'>;

/** Draws an index at random. `weights` has the weight of each index. */
function pick(weights: readonly number[], random: () => number): number {
  let left = random() * weights.reduce((sum, weight) => sum + weight, 0);
  const at = weights.findIndex((weight) => {
    left -= weight;
    return left < 0;
  });
  return Math.max(0, at);
}

const LEVELS = [1, 2, 3, 4, 5];
/**
 * A wish costs three spare cards. Each refused wish adds 4 and the stars of these cards to the luck. At luck 100 the
 * next wish is granted.
 */
const WISH = { cards: 3, luck: 4, full: 100 };

/** A card album of a simulated player. */
export class Album {
  drawn = 0;
  /** Number of added cards that were new to the album. */
  newCards = 0;
  wishes = 0;
  granted = 0;
  readonly groups: readonly (readonly Card[])[];
  private readonly levels: readonly (readonly Card[])[];
  private readonly counts = new Map<Card, number>();
  private luck = 0;

  constructor(
    groups: readonly string[],
    all: readonly Card[],
    private readonly random: () => number,
  ) {
    const cards = all.filter(({ groupId }) => groups.includes(groupId));
    this.groups = groups.map((id) => cards.filter(({ groupId }) => groupId === id));
    this.levels = LEVELS.map((level) => cards.filter((card) => number(card.level) === level));
  }

  countOf(card: Card): number {
    return this.counts.get(card) ?? 0;
  }

  private add(card: Card | undefined): void {
    if (!card) return;
    this.drawn++;
    if (!this.countOf(card)) this.newCards++;
    this.counts.set(card, this.countOf(card) + 1);
  }

  /** Opens a card box. `odds` has a weight for each number of stars. */
  open(odds: readonly number[]): void {
    const level = pick(
      odds.map((weight, i) => (this.levels[i]?.length ? weight : 0)),
      this.random,
    );
    const cards = this.levels[level] ?? [];
    // A missing card has twice the weight of an owned one, as on the server.
    const weights = cards.map((card) => (this.countOf(card) ? 1 : 2));
    this.add(cards[pick(weights, this.random)]);
  }

  /** Adds a random card with this number of stars. */
  addAny(stars: number): void {
    const cards = this.levels[stars - 1] ?? [];
    this.add(randomElement(cards, this.random));
  }

  get full(): number {
    return this.groups.filter((cards) => cards.every((card) => this.countOf(card))).length;
  }

  /**
   * Makes a wish: gives away the three spare cards with the fewest stars for a chance to get a missing card. If the
   * wish is refused, the player gets a random card by `odds` instead.
   */
  wish(odds: readonly number[]): void {
    const spare = this.levels.flat().flatMap((card) => Array<Card>(Math.max(0, this.countOf(card) - 1)).fill(card));
    const [lacking] = this.groups
      .map((cards) => cards.filter((card) => !this.countOf(card)))
      .filter((cards) => cards.length)
      .sort((a, b) => a.length - b.length);
    const [target] = [...(lacking ?? [])].sort((a, b) => number(a.level) - number(b.level));
    if (spare.length < WISH.cards || !target) return;
    const given = spare.slice(0, WISH.cards);
    for (const card of given) this.counts.set(card, this.countOf(card) - 1);
    this.wishes++;
    const chance = number(tables.wishCards[number(target.level) - 1]?.weight) + this.luck / 2;
    if (this.luck >= WISH.full || this.random() * 100 < chance) {
      this.luck = 0;
      this.granted++;
      this.add(target);
      return;
    }
    const stars = given.reduce((sum, card) => sum + number(card.level), 0);
    this.luck = Math.min(WISH.full, this.luck + WISH.luck + stars);
    this.open(odds);
  }
}
