import type { CardData } from '../records/CardData';
import type { CardGroupData } from '../records/CardGroupData';
import type { CardMatchData } from '../records/CardMatchData';

/**
 * A group that lacks fewer cards than `BEST_LIMIT` is marked as "best". Of the other groups, the one that lacks the
 * fewest cards is marked as "better", if it lacks fewer than `BETTER_LIMIT`.
 */
const [BEST_LIMIT, BETTER_LIMIT] = [2, 8] as const;

const missingCardsOf = ({ cardDatas }: CardGroupData): CardData[] => cardDatas.filter(({ count }) => count < 1);
const numberOf = ({ configData }: CardData): number => Number.parseInt(configData?.showId ?? '', 10) || 0;

/** The cards that the market offers, and how many cards each group lacks. */
export class Offers {
  /** Cards of nearly complete groups come first. Within a group, rare cards come first. */
  readonly cards: readonly CardData[];
  /** Number of missing cards by group id. */
  private readonly missingCounts: ReadonlyMap<string, number>;

  constructor(album: CardMatchData | undefined) {
    const groups = album?.groupDatas ?? [];
    this.missingCounts = new Map(groups.map((group) => [group.id, missingCardsOf(group).length]));
    const countMissing = ({ groupId }: CardData) => this.missingCounts.get(groupId) ?? 0;
    this.cards = groups.flatMap(missingCardsOf).sort((a, b) => {
      if (a.groupId === b.groupId) return b.cardType - a.cardType;
      return countMissing(a) - countMissing(b) || numberOf(a) - numberOf(b);
    });
  }

  /** Ids of groups that lack at most one card. */
  get bestGroups(): readonly string[] {
    return [...this.missingCounts].filter(([, lack]) => lack < BEST_LIMIT).map(([id]) => id);
  }

  /** Id of the group that lacks the fewest cards, among those that lack two to seven. "" if there is none. */
  get betterGroup(): string {
    const near = [...this.missingCounts].filter(([, lack]) => lack >= BEST_LIMIT && lack < BETTER_LIMIT);
    return near.sort(([, a], [, b]) => a - b)[0]?.[0] ?? '';
  }

  /** Returns the ids of the groups that these cards complete. */
  completedBy(cards: readonly CardData[]): readonly string[] {
    const ids = [...new Set(cards.map(({ groupId }) => groupId))];
    return ids.filter((id) => cards.filter(({ groupId }) => groupId === id).length === this.missingCounts.get(id));
  }
}
