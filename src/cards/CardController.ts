import type { Activity } from '#activity/Activity';
import { playerLevel } from '#activity/playerLevel';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { createReward } from '#common/rewards/bundles';
import type { RewardType } from '#common/rewards/FunctionsUtils';
import type { CardBoxModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { BaseController } from '#framework/BaseController';
import type { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName, PropType } from '#framework/GameEnum';
import { randomElement } from '#framework/lists';
import { PromiseError } from '#framework/PromiseError';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { make } from '#schema/codec';
import {
  EnActivityType,
  EnRewardType,
  NcReceiveCardGroupGatherRewardSchema,
  NcReceiveCardUnlockRewardSchema,
  NsReceiveCardGroupGatherRewardSchema,
  NsReceiveCardUnlockRewardSchema,
} from '#schema/pb';
import { boxOfItem, openBox, rewardTypeOfBox, seasonBoxId, trackBox } from './CardBoxes';
import { CardHelper } from './CardHelper';
import { askForCards } from './cardRequests';
import { clearSeasonOrders } from './orders/clearSeasonOrders';
import { historyOf, unsettledOf } from './pastSeasons';
import type { CardData } from './records/CardData';
import { type CardGroupData, sum } from './records/CardGroupData';
import type { CardMatchData } from './records/CardMatchData';
import { byCardId } from './records/cardRows';
import type { UserCardDataModel } from './UserCardDataModel';

/** Where a card came from, by the numbers of `addCard`. */
const SOURCES: Readonly<Record<number, GetType>> = { 1: GetType.CardBox, 2: GetType.CardGive, 3: GetType.CardWish };

/** Why the market opens by itself: one card is missing. */
const ONE_MISSING = 3;

/** They explain the collection; the season's introduction waits for them. */
const GUIDES = [
  'ClickCardTabChecker',
  'CardIntroChecker',
  'CardIntroNextChecker',
  'CardIntroCloseChecker',
  'MainCardFirstOpenChecker',
  'SeasonCardFirstOpenChecker',
  'CardDivinationChecker',
];

/**
 * The centre of the card collection: knows the albums and the running season, opens boxes, takes cards that come as
 * rewards. It has no screen; board, orders, rewards and all card screens ask it.
 */
@registerClass('CardController')
export class CardController extends BaseController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_MATCH_CARD;

  static get instance(): CardController | undefined {
    return Entry.getController('CardController');
  }

  get userCardData(): UserCardDataModel | undefined {
    return PlayerManager.instance?.userData.cardData;
  }

  get cardActivity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(this.activityType);
  }

  get levelLimit(): number {
    return packNumber('cardLevel');
  }

  get levelOk(): boolean {
    return playerLevel() >= this.levelLimit;
  }

  get cardActivityValid(): boolean {
    return this.levelOk && this.openSeason !== undefined;
  }

  /** The season that can be played, or "". */
  get curMatchId(): string {
    return this.openSeason?.activityParam ?? '';
  }

  /** Server seconds; 0 without a season. */
  get curMatchEndTime(): number {
    return this.openSeason?.endOpenTime ?? 0;
  }

  get curMatchData(): CardMatchData | undefined {
    return this.getCurMatchData();
  }

  override onInit(): void {
    this.events?.addListener(EventName.USER_DATA_UPDATE, () => this.checkPassCardUpgrade(), this);
  }

  override onGameStart(): void {
    this.setupCurMatchData();
    this.events?.addListener(
      EventName.ACTIVITY_OPEN_STATUS_CHANGE,
      (change) => {
        if (change?.type === this.activityType) this.setupCurMatchData();
      },
      this,
    );
    this.events?.addListener(EventName.UP_LEVEL, () => this.setupCurMatchData(), this);
  }

  // What there is

  getCardData(cardId: string): CardData | undefined {
    return this.userCardData?.cardDataMap.get(cardId);
  }

  getGroupData(groupId: string): CardGroupData | undefined {
    return this.userCardData?.groupDataMap.get(groupId);
  }

  /** The album of a season. */
  getMatchData(seasonId: string): CardMatchData | undefined {
    return this.userCardData?.matchDataMap.get(seasonId);
  }

  getCurMatchData(): CardMatchData | undefined {
    return this.getMatchData(this.curMatchId);
  }

  getMatchOrMainData(albumId: string): CardMatchData | undefined {
    return this.userCardData?.areaDataMap.get(albumId);
  }

  getGroupCardIds(groupId: string): string[] {
    return this.getGroupData(groupId)?.cardDatas.map(({ id }) => id) ?? [];
  }

  getMainGroupDatas(): CardGroupData[] {
    return this.userCardData?.mainDatas.flatMap(({ groupDatas }) => groupDatas) ?? [];
  }

  getAllUnlockMainGroupData(): CardGroupData[] {
    return this.getMainGroupDatas().filter((group) => CardHelper.isGroupOpen(group));
  }

  getMainCardNumber(): number {
    return sum(this.userCardData?.mainDatas ?? [], (album) => album.getCollectedCardCount());
  }

  getMatchCardNumber(): number {
    return this.curMatchData?.getCollectedCardCount() ?? 0;
  }

  sortGroupDatas(groups: readonly CardGroupData[]): CardGroupData[] {
    return [...groups].sort((a, b) => {
      if (CardHelper.getCardGroupState(a) !== CardHelper.getCardGroupState(b)) return a.sortWeight() - b.sortWeight();
      return compareTexts(a.matchId, b.matchId) || compareTexts(a.unlockId, b.unlockId) || byCardId(a, b);
    });
  }

  /** It can still be collected: a card of the main line, or of the season that shows. */
  isNowMatchByCardId(cardId: string): boolean {
    const card = this.getCardData(cardId);
    if (!card) return false;
    return card.isMainCard() || this.cardActivity?.activityParam === card.matchId;
  }

  /** A friend can take a spare copy now: no season that is over is exchanged any more. */
  canGive(card: CardData): boolean {
    return card.canGive && (card.isMainCard() || card.matchId === this.curMatchId);
  }

  // Seasons

  /** The player joins the season with the level for it. A new season starts without the orders of the last one. */
  setupCurMatchData(): void {
    const save = this.userCardData;
    if (!save) return;
    const album = this.curMatchData;
    const hasBegun = album !== undefined && save.beginRun(album, String(this.openSeason?.id));
    if (this.levelOk) album?.setJoin();
    // A mail may have brought a card already, and only joined albums are saved.
    else if (!album?.getCollectedCardCount()) album?.clean();
    if (this.cardActivityValid && save.matchId === this.curMatchId && !hasBegun) return;
    if (this.cardActivityValid) {
      save.matchId = this.curMatchId;
      save.cardCollect = 0;
    }
    clearSeasonOrders();
  }

  /** The season's introduction shows again. */
  resetUserCardData(): void {
    if (this.userCardData) this.userCardData.cardCollect = 0;
  }

  getNeedSettleMatchData(): CardMatchData | undefined {
    return this.getAllNeedSettleMatchDatas()[0];
  }

  getAllNeedSettleMatchDatas(): CardMatchData[] {
    const { pastDatas = [], matchDatas = [] } = this.userCardData ?? {};
    return [...pastDatas.filter((album) => !album.isSettled), ...unsettledOf(matchDatas, this.curMatchId)];
  }

  getHistoryMatchIdList(): string[] {
    const ids = this.userCardData?.matchDatas.map(({ matchId }) => matchId) ?? [];
    return ids.filter((id) => id !== this.curMatchId);
  }

  getHistoryDatas(): CardMatchData[] {
    const { userCardData: save, curMatchId, cardActivityValid, cardActivity: event } = this;
    if (!save) return [];
    return historyOf(save.matchDatas, { running: cardActivityValid ? curMatchId : '', joined: save.matchId, event });
  }

  // Cards

  /** A card that the device itself grants. What the server grants comes with the save. */
  addCard(cardId: string, source: number = GetType.None, notify = true): void {
    const card = this.getCardData(cardId);
    if (!card) return;
    card.addCount();
    const group = this.getGroupData(card.groupId);
    // The save can hold cards of open groups and of joined seasons only.
    if (group?.isLocked()) group.setUnlock();
    const season = this.getMatchData(card.matchId);
    if (season && !season.hadJoin) season.setJoin();
    this.refreshRedDot();
    trackEvent('card_get', {
      card_id: cardId,
      cardgroup_belong: card.groupId,
      is_season: card.isMatchCard(),
      card_source: source,
      is_scrape: group?.canReward() ?? false,
      cardnum_season: this.getMatchCardNumber(),
      cardnum_main: this.getMainCardNumber(),
    });
    if (notify) this.events?.dispatchEvent(EventName.CARD_VIEW_UPDATE, { groupId: card.groupId, cardId });
    const kind = card.isMainCard() ? PropType.MAIN_CARD : PropType.MATCH_CARD;
    PlayerManager.instance?.userData.operationData.appendCardChange(kind, cardId, SOURCES[source] ?? source, 1);
  }

  /** A card of this season with so many stars, or "". */
  randomMatchCard(level: number): string {
    return drawn(this.seasonCardsOf(level));
  }

  /** The same, but one that the player does not have while there is one. */
  randomMatchCardNotGot(level: number): string {
    const cards = this.seasonCardsOf(level);
    const missing = cards.filter(({ count }) => count === 0);
    return drawn(missing.length ? missing : cards);
  }

  // Boxes

  getCurMatchBoxId(itemId: string): string {
    return seasonBoxId(itemId, this.curMatchId);
  }

  cardBoxConfigFrom(itemId: string): CardBoxModel | undefined {
    return boxOfItem(itemId);
  }

  cardRewardTypeFromCardBox(boxId: string): RewardType {
    return rewardTypeOfBox(boxId);
  }

  /** Rejects when the server gives no card. */
  async requestOpenCardBox(boxId: string, boardType: BoardType, itemIndex: number): Promise<string> {
    const cardId = await this.takeCardFromCardBox(boxId, boardType, itemIndex);
    if (!cardId) throw PromiseError.errorWith(`The box "${boxId}" gave no card.`);
    return cardId;
  }

  takeCardFromCardBox(boxId: string, boardType: BoardType, itemIndex: number): Promise<string> {
    return openBox(boxId, boardType, itemIndex, () => this.userCardData);
  }

  /** Shows the card that a box has given, then what it has completed. */
  takeCard(cardId: string, boxId: string): void {
    this.checkPassCardUpgrade();
    const rewards = [createReward(EnRewardType.REWARD_TYPE_CARD, cardId, 1)];
    Entry.getController('RewardViewController')?.showRewardView(this.cardRewardTypeFromCardBox(boxId), rewards, () => {
      if (this.checkGroupCardAllGet(cardId)) return;
      const tab = Entry.getController('CardViewController');
      if (!tab) return;
      tab.guideCardId = cardId;
      tab.tryStartCardEnergyGuide();
    });
  }

  trackCardBoxGet(itemId: string, source: number, count = 1): void {
    trackBox(itemId, source, count);
  }

  // Rewards

  /** Energy for a card that was owned for the first time; the card's id when it was paid. */
  static async requestCardUnlockReward(cardId: string, isMain: boolean): Promise<string | undefined> {
    const message = make(NcReceiveCardUnlockRewardSchema, { cardId, isMain });
    return (await askForCards(message, NsReceiveCardUnlockRewardSchema, GetType.CardUnlock))?.cardId;
  }

  /** The reward of a complete group; the group's id when it was paid. */
  static async requestCardGroupGatherReward(groupId: string, isMain: boolean): Promise<string | undefined> {
    const message = make(NcReceiveCardGroupGatherRewardSchema, { groupId, isMain });
    return (await askForCards(message, NsReceiveCardGroupGatherRewardSchema, GetType.CardCollect))?.groupId;
  }

  /** After a card has come: opens the feast of a complete group, or the market for the last missing card. */
  checkGroupCardAllGet(cardId?: string, offerMarket = true): boolean {
    const group = cardId ? this.getGroupData(this.getCardData(cardId)?.groupId ?? '') : this.firstComplete;
    if (group?.canReward()) {
      const feast = Entry.getController('CardCollectRewardViewController');
      feast?.showViewWithData(group);
      return feast !== undefined;
    }
    const market = Entry.getController('MarketViewController');
    if (!offerMarket || !group?.isMatchGroup() || !group.willBring() || !market?.marketIsOpen()) return false;
    market.showView({ cardDatas: [], type: ONE_MISSING });
    return true;
  }

  // Red dots

  hadNewCardReward(): boolean {
    return [...(this.userCardData?.groupDataMap.values() ?? [])].some((group) => group.hadNewCardReward());
  }

  hadCardReward(): boolean {
    return this.hadMatchCardReward() || this.hadMainCardReward();
  }

  hadMatchCardReward(): boolean {
    return this.cardActivityValid && (this.curMatchData?.groupDatas ?? []).some(hasReward);
  }

  hadMainCardReward(): boolean {
    return this.getMainGroupDatas().some(hasReward);
  }

  refreshRedDot(): void {
    refreshRedDots(RedDotType.CardMatchReward, RedDotType.CardMainReward);
  }

  /** Boxes bring points to the season's pass, and the server counts them: levels follow here. */
  checkPassCardUpgrade(): void {
    if (!this.cardActivityValid) return;
    Entry.getController('CardBattlepassViewController')?.addExpAndUplevel(0);
  }

  hadCardGuide(): boolean {
    const guides = Entry.getManager('GuideManager');
    return GUIDES.some((name) => guides?.isCheckerSatisfied(name));
  }

  private get events(): EventManager | undefined {
    return Entry.getManager(EventManager);
  }

  private get openSeason(): Activity | undefined {
    const event = this.cardActivity;
    return event?.isOpenCanPlay() ? event : undefined;
  }

  private get firstComplete(): CardGroupData | undefined {
    return [...(this.userCardData?.groupDataMap.values() ?? [])].find((group) => group.canReward());
  }

  private seasonCardsOf(level: number): CardData[] {
    const cards = this.curMatchData?.groupDatas.flatMap(({ cardDatas }) => cardDatas) ?? [];
    return cards.filter((card) => card.level === level);
  }
}

const hasReward = (group: CardGroupData): boolean => group.canReward() || group.hadNewCardReward();
const drawn = (cards: readonly CardData[]): string => randomElement(cards)?.id ?? '';

function compareTexts(a: string, b: string): number {
  if (a === b) return 0;
  return a < b ? -1 : 1;
}

declare module '#framework/Controllers' {
  interface Controllers {
    CardController: CardController;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.CARD_VIEW_UPDATE]: { readonly groupId: string; readonly cardId?: string } | undefined;
  }
}
