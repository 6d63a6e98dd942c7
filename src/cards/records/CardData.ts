import type { MaincardModel, SeasoncardModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { PlatformManager } from '#platform/PlatformManager';
import { CardBgColor, CardMatchType, CardState, CardType, cardTypeOf } from '../CardDefine';
import { cardRow } from './cardRows';
import type { CardAmount } from './groupText';

const SORT_WEIGHTS: Readonly<Record<CardState, number>> = {
  [CardState.UNLOCK]: 1,
  [CardState.LOCKED]: 2,
  [CardState.REWARD]: 3,
};

/** A card of the tables, with the number of copies that the player has. */
export class CardData {
  count = 0;
  state = CardState.LOCKED;
  /** Index of the card in its group. */
  index = 0;
  matchId = '';
  matchType = CardMatchType.NONE;
  readonly cardType: CardType;

  constructor(readonly id: string) {
    this.cardType = cardTypeOf(this.level);
  }

  get configData(): MaincardModel | SeasoncardModel | undefined {
    return cardRow(this.id);
  }

  get name(): string {
    return this.configData?.name ?? '';
  }

  get level(): number {
    return this.configData?.level ?? 1;
  }

  get salePrice(): number {
    return this.configData?.salePrice ?? 0;
  }

  get groupId(): string {
    return this.configData?.groupId ?? '';
  }

  get bottomColor(): CardBgColor {
    return this.configData?.bgColour ?? CardBgColor.NONE;
  }

  /** Energy that the player can claim once for this card. */
  get powerReward(): number {
    return this.configData?.powerReward ?? 0;
  }

  /** Number on the card, such as "3:2" for card 2 of group 3. */
  get displayInfo(): string {
    return (this.configData?.showId ?? '').replace('-', ':');
  }

  /** True if the player has a spare copy, boxes can contain the card, and the platform can share links. */
  get canGive(): boolean {
    return this.count >= 2 && this.belongBoxValid() && (PlatformManager.instance.platform?.enableShare() ?? false);
  }

  /** True if the player can give away more cards today. */
  get hasGiveNum(): boolean {
    return (PlayerManager.instance?.userData.cardData?.shareNumber ?? 0) < packNumber('cardGiftsADay');
  }

  isMainCard(): boolean {
    return this.matchType === CardMatchType.MAIN;
  }

  isMatchCard(): boolean {
    return this.matchType === CardMatchType.MATCH;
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

  isNormalCard(): boolean {
    return this.cardType === CardType.NORMAL;
  }

  isSilverCard(): boolean {
    return this.cardType === CardType.SILVER;
  }

  isGoldCard(): boolean {
    return this.cardType === CardType.GOLD;
  }

  /** True if the player can claim the card's energy. */
  canReward(): boolean {
    return this.isUnlocked() && this.powerReward > 0;
  }

  /** True if boxes can contain the card. Other cards can't be given away or used for a wish. */
  belongBoxValid(): boolean {
    return Boolean(this.configData?.boxId);
  }

  addCount(count = 1): void {
    this.count += count;
    if (this.isLocked()) this.state = CardState.UNLOCK;
  }

  setRewarded(): void {
    this.state = CardState.REWARD;
  }

  sortWeight(): number {
    return SORT_WEIGHTS[this.state];
  }

  read({ state, count }: CardAmount): void {
    this.state = state;
    this.count = count;
  }
}
