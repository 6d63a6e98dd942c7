import { startGuide } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { TabBarViewController } from '#common/tabs/TabBarViewController';
import { TabStage } from '#common/tabs/TabStage';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { askServer, requestGrant } from '#net/askServer';
import { make } from '#schema/codec';
import {
  EnActivityType,
  EnMid,
  EnRankType as List,
  NcGetActivityRankGroupSchema,
  NcSelectActivityRankGroupSchema,
  NcSelectRankTitleSchema,
  NsGetActivityRankGroupSchema,
  NsGetRankTitleSchema,
  type RankTitle,
  EnRankTitle as Title,
} from '#schema/pb';
import { countBornStars } from './bornStars';
import { validGrade, Zone, zoneOf } from './grades';
import { type ListName, type RankList, RankLists } from './RankLists';
import { Regions } from './Regions';
import type { TabRankView } from './TabRankView';

const CITY_PARAM = '1';

/** Controls the league's page behind the fifth tab, and stores the league's data from the server. */
@registerClass('TabRankViewController')
export class TabRankViewController extends TabBarViewController<TabRankView> {
  regions = new Regions([]);
  ProvinceId = 0;
  CityId = 0;
  /** The titles that the player has won. */
  rankTitles: readonly RankTitle[] = [];
  /** The title that the player shows to others. undefined until a list that contains the player is loaded. */
  CurSelectedHonor: RankTitle | undefined;
  /**
   * The list that the region tab shows: that of the player's province or that of their city. RANK_TITLE_NONE while the
   * player chooses another region.
   */
  CurSelectedTitle = Title.RANK_TITLE_REGION_PROVINCE;
  private readonly lists = new RankLists(() => this.activityId);
  private grades = { week: 0, now: 0, last: 0 };
  private hasReportPeakRank = false;

  override onInit(): void {
    const save = PlayerManager.instance?.userData;
    if (save) countBornStars(save);
  }

  override onGameStart(): void {
    this.regions = new Regions();
  }

  onFocus(): void {
    this.setViewVisible();
  }

  onResign(): void {
    this.setViewInvisible();
  }

  setViewVisible(): void {
    this.setVisible(true);
  }

  setViewInvisible(): void {
    this.setVisible(false);
  }

  get activity() {
    return Entry.getManager('ActivityManager')?.getActivityByType(EnActivityType.ACTIVITY_TYPE_NEW_RANK);
  }

  /** The player's grade in this week. 0 if it is not loaded. */
  get CurStage(): number {
    return this.isGradeKnown ? this.grades.now : 0;
  }

  /** The player's grade before this week. 0 if it is unknown. */
  get LastStage(): number {
    return this.isGradeKnown ? this.grades.last : 0;
  }

  /** The player's stars of this week. 0 while this week's list is not loaded. */
  get presonalWeekRankValue(): number {
    return this.getRankData(List.RANK_TYPE_WEEK)?.selfValue ?? 0;
  }

  getRankData(type: List, day = 0): RankList | undefined {
    return this.lists.get(this.listName(type, day));
  }

  /** True if no further page of the list will be loaded. */
  getRankLimit(day: number, type: List): boolean {
    return this.getRankData(type, day)?.isComplete ?? false;
  }

  endList(type: List, day = 0): void {
    this.lists.markComplete(this.listName(type, day));
  }

  /** Loads up to `count` places after the place `pageRankId`. Rejects if the request fails. */
  async requestRankData(type: List, day = 0, pageRankId = 0, count = 20): Promise<void> {
    await this.lists.load(this.listName(type, day), pageRankId, count);
    this.CurSelectedHonor ??= this.getRankData(type, day)?.rankList.find(isMe)?.title;
    if (type !== List.RANK_TYPE_TOTAL || day || this.hasReportPeakRank) return;
    const list = this.getRankData(type);
    // Sends no report if the lists were cleared during the request.
    if (!list) return;
    this.hasReportPeakRank = true;
    this.reportAllStars(list.selfRank);
  }

  /** Selects the list of the province in the region tab. */
  resetTitle(): void {
    this.CurSelectedTitle = Title.RANK_TITLE_REGION_PROVINCE;
  }

  clearRankData(): void {
    this.lists.clear();
    this.hasReportPeakRank = false;
  }

  /** Loads the player's region and grades. Returns false if the request fails. */
  async requestRegionInfo(): Promise<boolean> {
    const { activityId } = this;
    const request = make(NcGetActivityRankGroupSchema, { activityId });
    const region = await undefinedIfFailed(askServer(request, NsGetActivityRankGroupSchema));
    if (!region) return false;
    const { provinceId, cityId, grade, lastGrade } = region;
    this.ProvinceId = provinceId;
    this.CityId = cityId;
    if (!this.isGradeKnown) this.grades = { week: TickManager.weekStartTime(), now: grade, last: lastGrade };
    return true;
  }

  /** Changes the player's region. Returns true if the server has accepted it, even if its response was lost. */
  async requestChangeRegionInfo(provinceId: number, cityId: number): Promise<boolean> {
    const message = make(NcSelectActivityRankGroupSchema, { activityId: this.activityId, provinceId, cityId });
    if (await undefinedIfFailed(requestGrant(message))) {
      this.ProvinceId = provinceId;
      this.CityId = cityId;
    } else await this.requestRegionInfo();
    if (this.ProvinceId !== provinceId || this.CityId !== cityId) return false;
    this.resetRegionData();
    return true;
  }

  resetRegionData(): void {
    this.lists.clearType(List.RANK_TYPE_REGION);
  }

  async requestHonor(): Promise<boolean> {
    const titles = await undefinedIfFailed(askServer(EnMid.MID_NC_GET_RANK_TITLE, NsGetRankTitleSchema));
    if (!titles) return false;
    this.rankTitles = titles.selfTitles;
    return true;
  }

  /** Changes the title that others see. Returns true if the server has accepted it. */
  async requestChangeHonor(rankTitleId: string): Promise<boolean> {
    const isWorn =
      (await undefinedIfFailed(requestGrant(make(NcSelectRankTitleSchema, { rankTitleId })))) !== undefined;
    if (isWorn) this.CurSelectedHonor = this.rankTitles.find((each) => each.rankTitleId === rankTitleId);
    return isWorn;
  }

  getTitleName(title: Title, rankId: number, provinceId: number, cityId: number): string {
    switch (title) {
      case Title.RANK_TITLE_PEAK:
        return `${i18nManager.getLabel('league_peak')} No.${rankId}`;
      case Title.RANK_TITLE_REGION_CITY:
        return `${this.regions.nameOfCity(cityId)} No.${rankId}`;
      case Title.RANK_TITLE_REGION_PROVINCE:
        return `${this.regions.nameOfProvince(provinceId)} No.${rankId}`;
      default:
        return '';
    }
  }

  /**
   * If the tutorial for the league's tab is due, returns true and starts it after the animation that unlocks the tab.
   * Otherwise, unlocks the tab if the player can open it.
   */
  tryStartUnlockGuide(): boolean {
    const tabs = Entry.getManager('TabBarManager')?.currentTabViewController;
    const begin = (hasUnlocked: boolean): void => {
      if (hasUnlocked) startGuide('checkClickRankTabGuide');
      else if (tabs?.isRankTabUnlocked) tabs.unlockBarItemAtIndex(TabStage.Rank);
    };
    return tabs?.tryExecuteTabUnlockGuide(TabStage.Rank, 'ClickRankTabChecker', begin) ?? false;
  }

  refreshRedDot(): void {
    refreshRedDots(RedDotType.TabRankReward);
  }

  reportOpenRankList(): void {
    trackEvent('ranklist_open');
  }

  reportOpenPeakRank(): void {
    trackEvent('ranklist_peak_open');
  }

  reportOpenRegionRank(): void {
    trackEvent('ranklist_region_open');
  }

  reportAllStars(place: number): void {
    const allStars = PlayerManager.instance?.userData.playerData.totalBornStar ?? 0;
    trackEvent('ranklist_allStars', { allStars, peak_ranking: String(place) });
  }

  async reportWeekSettle(place: number, stars: number): Promise<void> {
    await this.requestRegionInfo();
    const grade = validGrade(this.LastStage);
    trackEvent('ranklist_week', {
      lastWeek_rankGrade: String(grade),
      lastWeek_ranking: String(place),
      lastWeek_gradeStatus: String(Zone.Keep - (zoneOf(grade, place) ?? Zone.Keep)),
      lastWeek_gotStars: stars,
    });
  }

  reportPeakSettle(place: number, score: number): void {
    trackEvent('ranklist_peak', { lastPeak_ranking: String(place), allstars_settle: score });
  }

  reportRegionSettle(provincePlace: number, province: string, cityPlace: number, city: string): void {
    trackEvent('ranklist_region_clear', {
      lastRegion_province: province,
      lastRegion_city: city,
      lastRegion_ranking1: String(provincePlace),
      lastRegion_ranking2: String(cityPlace),
    });
  }

  private get activityId(): string {
    return String(this.activity?.id ?? '');
  }

  private get isGradeKnown(): boolean {
    return this.grades.now > 0 && this.grades.week === TickManager.weekStartTime();
  }

  private listName(rankType: List, rankDay: number): ListName {
    const isCity = rankType === List.RANK_TYPE_REGION && this.CurSelectedTitle === Title.RANK_TITLE_REGION_CITY;
    return { rankType, rankDay, activityParam: isCity ? CITY_PARAM : '' };
  }

  private setVisible(visible: boolean): void {
    const node = this.view?.node;
    if (node?.isValid) node.active = visible;
  }
}

const undefinedIfFailed = <T>(promise: Promise<T>): Promise<T | undefined> =>
  promise.catch((error: unknown) => {
    Logger.warn('A request of the league failed.', error);
    return undefined;
  });
