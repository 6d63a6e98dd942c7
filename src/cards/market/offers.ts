import type { CardData } from '../records/CardData';
import type { CardGroupData } from '../records/CardGroupData';
import type { CardMatchData } from '../records/CardMatchData';

/** A group that misses fewer counts as nearly complete. */
const [BEST, BETTER] = [2, 8] as const;

const missing = ({ cardDatas }: CardGroupData): CardData[] => cardDatas.filter(({ count }) => count < 1);
const placeOf = ({ configData }: CardData): number => Number.parseInt(configData?.showId ?? '', 10) || 0;

/** What the market offers of a season's album: the missing cards, and how near each group is. */
export class Offers {
  /** Cards of nearly complete groups first, within a group the rare ones. */
  readonly cards: readonly CardData[];
  /** Missing cards, by group. */
  private readonly missing: ReadonlyMap<string, number>;

  constructor(album: CardMatchData | undefined) {
    const groups = album?.groupDatas ?? [];
    this.missing = new Map(groups.map((group) => [group.id, missing(group).length]));
    const lack = ({ groupId }: CardData) => this.missing.get(groupId) ?? 0;
    this.cards = groups.flatMap(missing).sort((a, b) => {
      if (a.groupId === b.groupId) return b.cardType - a.cardType;
      return lack(a) - lack(b) || placeOf(a) - placeOf(b);
    });
  }

  /** Their last card is offered, or they are complete. */
  get bestGroups(): readonly string[] {
    return [...this.missing].filter(([, lack]) => lack < BEST).map(([id]) => id);
  }

  /** The next nearest group, or "". */
  get betterGroup(): string {
    const near = [...this.missing].filter(([, lack]) => lack >= BEST && lack < BETTER);
    return near.sort(([, a], [, b]) => a - b)[0]?.[0] ?? '';
  }

  /** The groups that these cards complete. */
  completedBy(cards: readonly CardData[]): readonly string[] {
    const ids = [...new Set(cards.map(({ groupId }) => groupId))];
    return ids.filter((id) => cards.filter(({ groupId }) => groupId === id).length === this.missing.get(id));
  }
}
