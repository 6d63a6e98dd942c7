import { make } from '#schema/codec';
import { CardMatchDataSchema, type CardMatchData as SavedAlbum } from '#schema/pb';
import type { CardMatchType } from '../CardDefine';
import { type CardGroupData, sum } from './CardGroupData';
import { byCardId } from './cardRows';
import { parseGroupText, savedGroupAt } from './groupText';

/** A permanent album or the album of a season. */
export class CardMatchData {
  /** True if the player has joined this season. Players join automatically when their level is high enough. */
  hadJoin = false;
  /** True if the album was settled after its season. Settling gives the player diamonds for the cards. */
  isSettled = false;
  readonly groupDatas: CardGroupData[] = [];

  constructor(
    readonly matchId: string,
    readonly matchType: CardMatchType,
  ) {}

  canReward(): boolean {
    return this.groupDatas.some((group) => group.canReward());
  }

  getSortCardDatas(): CardGroupData[] {
    return [...this.groupDatas].sort((a, b) =>
      a.state === b.state ? byCardId(a, b) : a.sortWeight() - b.sortWeight(),
    );
  }

  getCollectedCardCount(): number {
    return sum(this.groupDatas, (group) => group.getCollectedCardCount());
  }

  collectedGroupCount(): number {
    return this.groupDatas.filter((group) => group.isRewarded() || group.canReward()).length;
  }

  /** Returns the diamonds that the player gets when the season is settled. */
  countRedundantCardSalePrice(): number {
    return sum(this.groupDatas, (group) => group.countRedundantCardSalePrice());
  }

  setJoin(): void {
    this.hadJoin = true;
    this.isSettled = false;
  }

  setSettled(): void {
    this.isSettled = true;
  }

  clean(): void {
    this.hadJoin = false;
    this.isSettled = false;
  }

  equal(other: CardMatchData | undefined): boolean {
    return other?.matchId === this.matchId;
  }

  serialization(): SavedAlbum {
    const { matchId, hadJoin, isSettled: isSettle } = this;
    const cardGroupDatas = this.groupDatas.map((group) => group.serialization());
    return make(CardMatchDataSchema, { matchId, hadJoin, isSettle, cardGroupDatas });
  }

  deserialization(saved: SavedAlbum | undefined): this {
    this.hadJoin = saved?.hadJoin ?? false;
    this.isSettled = saved?.isSettle ?? false;
    const groups = saved?.cardGroupDatas ?? [];
    for (const [index, group] of this.groupDatas.entries()) {
      group.index = index;
      group.deserialization(parseGroupText(savedGroupAt(groups, group.id, index)?.data));
    }
    return this;
  }
}
