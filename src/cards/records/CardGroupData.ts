import { MainCardGroupModel, type SeasonCardGroupModel } from '#config/generated/models';
import { make } from '#schema/codec';
import { CardGroupDataSchema, type CardGroupData as SavedGroup } from '#schema/pb';
import { ActCardGroupLevel, CardGroupRewardState, CardMatchType, CardState } from '../CardDefine';
import type { CardData } from './CardData';
import { byCardId, groupRow } from './cardRows';
import { amountAt, type GroupText, isRewardedText, writeGroupText } from './groupText';
import { isChefSeason } from './isChefSeason';

const SORT_WEIGHTS: Readonly<Record<CardState, number>> = {
  [CardState.UNLOCK]: 1,
  [CardState.REWARD]: 2,
  [CardState.LOCKED]: 3,
};

/** A group of cards, shown as one page of an album. The player can claim a reward when the group is complete. */
export class CardGroupData {
  /** Index of the group in its album. */
  index = 0;
  state = CardState.LOCKED;
  /** Ordered by ascending id. */
  cardDatas: CardData[] = [];

  constructor(readonly id: string) {}

  get configData(): MainCardGroupModel | SeasonCardGroupModel | undefined {
    return groupRow(this.id);
  }

  private get mainRow(): MainCardGroupModel | undefined {
    return this.configData instanceof MainCardGroupModel ? this.configData : undefined;
  }

  get name(): string {
    return this.configData?.name ?? '';
  }

  get matchType(): CardMatchType {
    return this.configData?.groupType ?? CardMatchType.NONE;
  }

  get matchId(): string {
    return this.configData?.matchId ?? '';
  }

  get totalCardCount(): number {
    return this.configData?.cardCount ?? 0;
  }

  get rewardPropId(): string {
    return this.configData?.rewardProp ?? '';
  }

  get unlockId(): string {
    return this.mainRow?.unlockId ?? '';
  }

  get groupLevel(): number {
    return this.mainRow?.groupLevel ?? 0;
  }

  get validCardCount(): number {
    return this.cardDatas.filter((card) => !card.isLocked()).length;
  }

  isMainGroup(): boolean {
    return this.matchType === CardMatchType.MAIN;
  }

  isMatchGroup(): boolean {
    return this.matchType === CardMatchType.MATCH;
  }

  isActivityGroup(): boolean {
    return this.isMainGroup() && this.groupLevel > 10;
  }

  isLocked(): boolean {
    return this.state === CardState.LOCKED;
  }

  isUnlocked(): boolean {
    return this.state === CardState.UNLOCK;
  }

  isRewarded(): boolean {
    return this.state === CardState.REWARD;
  }

  setUnlock(): void {
    this.state = CardState.UNLOCK;
  }

  setRewarded(): void {
    this.state = CardState.REWARD;
  }

  isComplete(): boolean {
    return this.cardDatas.every((card) => !card.isLocked());
  }

  /** True if the group is complete and its reward is not claimed. */
  canReward(): boolean {
    return !this.isRewarded() && this.isComplete();
  }

  /** True if the group is open and lacks exactly one card. */
  willBring(): boolean {
    return this.isUnlocked() && this.validCardCount === this.cardDatas.length - 1;
  }

  hadNewCardReward(): boolean {
    return this.cardDatas.some((card) => card.canReward());
  }

  getCollectedCardCount(): number {
    return sum(this.cardDatas, ({ count }) => count);
  }

  /**
   * Returns the diamonds that the player gets for this group when its season is settled. If the group is complete, the
   * first copy of each card gives none.
   */
  countRedundantCardSalePrice(): number {
    const keptCopies = this.isRewarded() || this.canReward() ? 1 : 0;
    return sum(this.cardDatas, ({ count, salePrice }) => Math.max(0, count - keptCopies) * salePrice);
  }

  getSortCardDatas(): CardData[] {
    return [...this.cardDatas].sort((a, b) => a.sortWeight() - b.sortWeight() || byCardId(a, b));
  }

  /**
   * Returns the sorting key for the list of groups: first open groups, then those whose reward was claimed, then locked
   * ones. In each of these parts, the group of the chef event is first while the event can be played, and last
   * otherwise.
   */
  sortWeight(): number {
    const weight = SORT_WEIGHTS[this.state];
    if (!this.isActivityGroup()) return weight;
    if (this.groupLevel === ActCardGroupLevel.CHEF && isChefSeason()) return weight - 0.5;
    return weight + (this.groupLevel === ActCardGroupLevel.ENTRUST ? 0.1 : 0.5);
  }

  equal(other: CardGroupData | undefined): boolean {
    return other?.id === this.id;
  }

  getCardsCountStr(): string {
    return this.cardDatas.map(({ count }) => count).join();
  }

  /** True if this is a group of a permanent album and boxes can contain its cards. */
  belongBoxValid(): boolean {
    return Boolean(this.mainRow?.boxId);
  }

  extraStateNum(): number {
    return this.isRewarded() ? CardGroupRewardState : 0;
  }

  serialization(): SavedGroup {
    const isClosed = this.isLocked() && !this.isMatchGroup();
    const data = isClosed ? '' : writeGroupText(this.cardDatas, this.isRewarded());
    return make(CardGroupDataSchema, { groupId: this.id, data });
  }

  deserialization(text: GroupText): void {
    this.setupState(text);
    for (const [index, card] of this.cardDatas.entries()) {
      Object.assign(card, { index, matchId: this.matchId, matchType: this.matchType });
      card.read(amountAt(text, index));
    }
  }

  private setupState(text: GroupText): void {
    if (isRewardedText(text)) this.state = CardState.REWARD;
    else this.state = this.isMainGroup() && text.cardStateList.length === 0 ? CardState.LOCKED : CardState.UNLOCK;
  }
}

export const sum = <T>(list: readonly T[], amount: (each: T) => number): number =>
  list.reduce((total, each) => total + amount(each), 0);
