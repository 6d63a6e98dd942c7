import type { Activity } from '#activity/Activity';
import { playerLevel } from '#activity/playerLevel';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { createReward } from '#common/rewards/bundles';
import type { RewardType } from '#common/rewards/FunctionsUtils';
import type { CardBoxModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { PromiseError } from '#framework/async/PromiseError';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import type { BoardType } from '#framework/constants/BoardType';
import { EventName, PropType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { randomElement } from '#framework/utils/lists';
import { make } from '#schema/codec';
import {
  EnActivityType,
  EnRewardType,
  NcReceiveCardGroupGatherRewardSchema,
  NcReceiveCardUnlockRewardSchema,
  NsReceiveCardGroupGatherRewardSchema,
  NsReceiveCardUnlockRewardSchema,
} from '#schema/pb';
import { findBoxOfItem, findSeasonBoxId, openBox, rewardTypeOfBox, trackBox } from './CardBoxes';
import { CardHelper } from './CardHelper';
import { claimAlbumReward } from './cardRequests';
import { clearSeasonOrders } from './orders/clearSeasonOrders';
import { findPastAlbums, findUnsettledAlbums } from './pastSeasons';
import type { CardData } from './records/CardData';
import { type CardGroupData, sum } from './records/CardGroupData';
import type { CardMatchData } from './records/CardMatchData';
import { byCardId } from './records/cardRows';
import type { UserCardDataModel } from './UserCardDataModel';

/** Maps the `source` of `addCard` to the type in the save's log. Other numbers are logged unchanged. */
const GET_TYPE_BY_SOURCE: Readonly<Record<number, GetType>> = {
  1: GetType.CardBox,
  2: GetType.CardGive,
  3: GetType.CardWish,
};

/** Tells the statistics that the card market was opened because a group lacks only one card. */
const MARKET_FOR_LAST_CARD = 3;

/** Names of the tutorials about card albums. The season's introduction stays closed while one of them is due. */
const CARD_TUTORIALS = [
  'ClickCardTabChecker',
  'CardIntroChecker',
  'CardIntroNextChecker',
  'CardIntroCloseChecker',
  'MainCardFirstOpenChecker',
  'SeasonCardFirstOpenChecker',
  'CardDivinationChecker',
];

/**
 * Logic of the card albums, without a scene: finds albums and the current season, opens boxes, and adds cards that the
 * player gets as rewards.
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
    return this.levelOk && this.playableSeason !== undefined;
  }

  /** Id of the season that is running now, or "" between seasons. */
  get curMatchId(): string {
    return this.playableSeason?.activityParam ?? '';
  }

  /** Unix time in seconds at which the running season ends. 0 between seasons. */
  get curMatchEndTime(): number {
    return this.playableSeason?.endOpenTime ?? 0;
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

  getCardData(cardId: string): CardData | undefined {
    return this.userCardData?.cardDataMap.get(cardId);
  }

  getGroupData(groupId: string): CardGroupData | undefined {
    return this.userCardData?.groupDataMap.get(groupId);
  }

  /** Returns the album of a season, not a permanent album. */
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

  /** True if the card belongs to a permanent album, or to the season of `cardActivity`. */
  isNowMatchByCardId(cardId: string): boolean {
    const card = this.getCardData(cardId);
    if (!card) return false;
    return card.isMainCard() || this.cardActivity?.activityParam === card.matchId;
  }

  /**
   * True if the player has a spare copy that can be given to a friend. Ignores the daily limit. Always false for cards
   * of past seasons.
   */
  canGive(card: CardData): boolean {
    return card.canGive && (card.isMainCard() || card.matchId === this.curMatchId);
  }

  /**
   * Joins the current season if the player's level is high enough. Removes all season orders if the season is new or
   * can't be played.
   */
  setupCurMatchData(): void {
    const save = this.userCardData;
    if (!save) return;
    const album = this.curMatchData;
    // A settled album is from an earlier run of the season. An album that was not settled continues.
    const hasBegun = album?.isSettled ?? false;
    if (hasBegun) album?.deserialization(undefined);
    if (this.levelOk) album?.setJoin();
    // Leaves the season if the player's level is too low. An album with cards stays joined, so that it is saved.
    else if (!album?.getCollectedCardCount()) album?.clean();
    if (this.cardActivityValid && save.matchId === this.curMatchId && !hasBegun) return;
    if (this.cardActivityValid) {
      save.matchId = this.curMatchId;
      save.cardCollect = 0;
    }
    clearSeasonOrders();
  }

  /** Lets the season's introduction open again. */
  resetUserCardData(): void {
    if (this.userCardData) this.userCardData.cardCollect = 0;
  }

  getNeedSettleMatchData(): CardMatchData | undefined {
    return this.getAllNeedSettleMatchDatas()[0];
  }

  getAllNeedSettleMatchDatas(): CardMatchData[] {
    return findUnsettledAlbums(this.userCardData?.matchDatas ?? [], this.curMatchId);
  }

  getHistoryMatchIdList(): string[] {
    const ids = this.userCardData?.matchDatas.map(({ matchId }) => matchId) ?? [];
    return ids.filter((id) => id !== this.curMatchId);
  }

  getHistoryDatas(): CardMatchData[] {
    const { userCardData: save, curMatchId, cardActivityValid, cardActivity: event } = this;
    if (!save) return [];
    return findPastAlbums(save.matchDatas, {
      runningSeasonId: cardActivityValid ? curMatchId : '',
      joinedSeasonId: save.matchId,
      event,
    });
  }

  /** Adds a card that the game itself grants. Cards that the server grants arrive with the save. */
  addCard(cardId: string, source: number = GetType.None, notify = true): void {
    const card = this.getCardData(cardId);
    if (!card) return;
    card.addCount();
    const group = this.getGroupData(card.groupId);
    // Opens the group and joins the season, because the save contains only cards of open groups and joined seasons.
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
    PlayerManager.instance?.userData.operationData.appendCardChange(
      kind,
      cardId,
      GET_TYPE_BY_SOURCE[source] ?? source,
      1,
    );
  }

  /** Returns the id of a random card of the current season with `level` stars, or "" if there is none. */
  randomMatchCard(level: number): string {
    return randomCardId(this.seasonCardsWithLevel(level));
  }

  /** Like `randomMatchCard`, but prefers cards that the player does not have. */
  randomMatchCardNotGot(level: number): string {
    const cards = this.seasonCardsWithLevel(level);
    const missing = cards.filter(({ count }) => count === 0);
    return randomCardId(missing.length ? missing : cards);
  }

  getCurMatchBoxId(itemId: string): string {
    return findSeasonBoxId(itemId, this.curMatchId);
  }

  cardBoxConfigFrom(itemId: string): CardBoxModel | undefined {
    return findBoxOfItem(itemId);
  }

  cardRewardTypeFromCardBox(boxId: string): RewardType {
    return rewardTypeOfBox(boxId);
  }

  /** Opens a box and resolves with the id of its card. Rejects if the server gives no card. */
  async requestOpenCardBox(boxId: string, boardType: BoardType, itemIndex: number): Promise<string> {
    const cardId = await this.takeCardFromCardBox(boxId, boardType, itemIndex);
    if (!cardId) throw PromiseError.errorWith(`The server gave no card for the box "${boxId}".`);
    return cardId;
  }

  takeCardFromCardBox(boxId: string, boardType: BoardType, itemIndex: number): Promise<string> {
    return openBox(boxId, boardType, itemIndex, () => this.userCardData);
  }

  /** Shows the card that a box has given. */
  takeCard(cardId: string, boxId: string): void {
    this.checkPassCardUpgrade();
    const rewards = [createReward(EnRewardType.REWARD_TYPE_CARD, cardId, 1)];
    Entry.getController('RewardViewController')?.showRewardView(this.cardRewardTypeFromCardBox(boxId), rewards, () => {
      if (this.checkGroupCardAllGet(cardId)) return;
      const albumPage = Entry.getController('CardViewController');
      if (!albumPage) return;
      albumPage.guideCardId = cardId;
      albumPage.tryStartCardEnergyGuide();
    });
  }

  trackCardBoxGet(itemId: string, source: number, count = 1): void {
    trackBox(itemId, source, count);
  }

  /**
   * Claims the energy for a card that the player got for the first time. Resolves with the card's id, or undefined if
   * it was not granted.
   */
  static async requestCardUnlockReward(cardId: string, isMain: boolean): Promise<string | undefined> {
    const message = make(NcReceiveCardUnlockRewardSchema, { cardId, isMain });
    const card = CardController.instance?.getCardData(cardId);
    return claimAlbumReward(message, NsReceiveCardUnlockRewardSchema, GetType.CardUnlock, {
      id: cardId,
      idIn: (reply) => reply.cardId,
      mark: () => card?.setRewarded(),
    });
  }

  /** Claims the reward of a complete group. Resolves with the group's id, or undefined if it was not granted. */
  static async requestCardGroupGatherReward(groupId: string, isMain: boolean): Promise<string | undefined> {
    const message = make(NcReceiveCardGroupGatherRewardSchema, { groupId, isMain });
    const group = CardController.instance?.getGroupData(groupId);
    return claimAlbumReward(message, NsReceiveCardGroupGatherRewardSchema, GetType.CardCollect, {
      id: groupId,
      idIn: (reply) => reply.groupId,
      mark: () => group?.setRewarded(),
    });
  }

  /**
   * Opens the reward window if the card's group is complete and its reward is not claimed yet. Without `cardId`, looks
   * for any such group.
   * If a season's group lacks only one card, opens the card market instead, unless the market is closed or
   * `offerMarket` is false.
   * Returns true if a window opens.
   */
  checkGroupCardAllGet(cardId?: string, offerMarket = true): boolean {
    const group = cardId ? this.getGroupData(this.getCardData(cardId)?.groupId ?? '') : this.firstCompleteGroup;
    if (group?.canReward()) {
      const rewardWindow = Entry.getController('CardCollectRewardViewController');
      rewardWindow?.showViewWithData(group);
      return rewardWindow !== undefined;
    }
    const market = Entry.getController('MarketViewController');
    if (!offerMarket || !group?.isMatchGroup() || !group.willBring() || !market?.marketIsOpen()) return false;
    market.showView({ cardDatas: [], type: MARKET_FOR_LAST_CARD });
    return true;
  }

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

  /** Updates the level of the season's pass. The server has already added the points for card boxes. */
  checkPassCardUpgrade(): void {
    if (!this.cardActivityValid) return;
    Entry.getController('CardBattlepassViewController')?.addExpAndUplevel(0);
  }

  hadCardGuide(): boolean {
    const guides = Entry.getManager('GuideManager');
    return CARD_TUTORIALS.some((name) => guides?.isCheckerSatisfied(name));
  }

  private get events(): EventManager | undefined {
    return Entry.getManager(EventManager);
  }

  private get playableSeason(): Activity | undefined {
    const event = this.cardActivity;
    return event?.isOpenCanPlay() ? event : undefined;
  }

  /**
   * Looks only in the permanent albums and the current season, because the end of a season grants the rewards of its
   * groups.
   */
  private get firstCompleteGroup(): CardGroupData | undefined {
    const groups = [...this.getMainGroupDatas(), ...(this.curMatchData?.groupDatas ?? [])];
    return groups.find((group) => group.canReward());
  }

  private seasonCardsWithLevel(level: number): CardData[] {
    const cards = this.curMatchData?.groupDatas.flatMap(({ cardDatas }) => cardDatas) ?? [];
    return cards.filter((card) => card.level === level);
  }
}

const hasReward = (group: CardGroupData): boolean => group.canReward() || group.hadNewCardReward();
const randomCardId = (cards: readonly CardData[]): string => randomElement(cards)?.id ?? '';

function compareTexts(a: string, b: string): number {
  if (a === b) return 0;
  return a < b ? -1 : 1;
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.CARD_VIEW_UPDATE]: { readonly groupId: string; readonly cardId?: string } | undefined;
  }
}
