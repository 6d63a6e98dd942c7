import type { MaincardModel, SeasoncardModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { PlatformManager } from '#platform/PlatformManager';
import { CardBgColor, CardMatchType, CardState, CardType, cardTypeOf } from '../CardDefine';
import { cardRow } from './cardRows';
import type { CardAmount } from './groupText';

const ORDER: Readonly<Record<CardState, number>> = {
  [CardState.UNLOCK]: 1,
  [CardState.LOCKED]: 2,
  [CardState.REWARD]: 3,
};

/** One kind of card in the player's album. */
export class CardData {
  count = 0;
  state = CardState.LOCKED;
  /** Its place in its group. */
  index = 0;
  matchId = '';
  matchType = CardMatchType.NONE;
  readonly configData: MaincardModel | SeasoncardModel | undefined;
  readonly cardType: CardType;

  constructor(readonly id: string) {
    this.configData = cardRow(id);
    this.cardType = cardTypeOf(this.level);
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

  /** Energy that the card pays once. */
  get powerReward(): number {
    return this.configData?.powerReward ?? 0;
  }

  /** "3:2" */
  get displayInfo(): string {
    return (this.configData?.showId ?? '').replace('-', ':');
  }

  /** There is one to spare, and friends can be reached from here. */
  get canGive(): boolean {
    return this.count >= 2 && this.belongBoxValid() && (PlatformManager.instance.platform?.enableShare() ?? false);
  }

  /** The player has gifts left today. */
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

  /** Its energy waits. */
  canReward(): boolean {
    return this.isUnlocked() && this.powerReward > 0;
  }

  /** It can come out of a box; only such cards can be given away or wished with. */
  belongBoxValid(): boolean {
    return Boolean(this.configData?.boxId);
  }

  addCount(count = 1): void {
    this.count += count;
    if (this.isLocked()) this.state = CardState.UNLOCK;
  }

  sortWeight(): number {
    return ORDER[this.state];
  }

  read({ state, count }: CardAmount): void {
    this.state = state;
    this.count = count;
  }
}
