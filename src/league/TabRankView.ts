/*
 * Runs the league page, with its weekly, overall and region lists. An opening sequence settles
 * unclaimed rewards and plays an animation; after it, a tab change, a region choice or a new week
 * goes through `selectList`, `updateView` and `show`. `updateView` takes a list from the
 * controller or starts `load`, which stores the response there and draws again if the same list is
 * still visible. `key` ties this together: it names the visible list in `loading` and
 * `failedLists`, so a request isn't sent twice and a late response doesn't redraw the page. While
 * `isOpeningLeague` is true, responses don't draw.
 */
import { startGuide } from '#common/guides';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { setLabelText } from '#framework/views/setLabelText';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { captureTouch, runForPage } from '#framework/views/WindowRequests';
import { List } from '#framework/widgets/List';
import { QXDropDown } from '#framework/widgets/QXDropDown';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { PlatformManager } from '#platform/PlatformManager';
import { AwardPopouts } from '#rank/common/AwardPopouts';
import { OwnRow } from '#rank/common/OwnRow';
import { ownPlayer } from '#rank/common/RankedPlayer';
import { EnRankTitle as Title, EnRankType as Type } from '#schema/pb';
import { askForProfile, canAskForProfile } from '#shell/profileLogin';
import { GradeRoad } from './GradeRoad';
import { pageAfter } from './pageAfter';
import type { RankList } from './RankLists';
import { RegionPicker } from './RegionPicker';
import type { Choice } from './TabChoiceItem';
import { type LeaguePage, type LeaguePlayer, TabRankItem } from './TabRankItem';
import type { TabRankViewController } from './TabRankViewController';
import { canChangeRegion, isShowingResults, timeLeftText } from './weekSchedule';

/** Types of the lists, in the order of the tabs. The first one is selected when the page opens. */
const TABS = [Type.RANK_TYPE_WEEK, Type.RANK_TYPE_TOTAL, Type.RANK_TYPE_REGION] as const;
/**
 * Passed as the day of a list, where 0 means the current one. It has to stay truthy, because
 * `show` tests `rankDay` as a condition when it picks the text for an empty list.
 */
const LAST_WEEK = -1;
const PAGE_SIZE = 20;
/**
 * Applies when the player picks an entry in the region dropdown. A region list that `updateView`
 * requests by itself starts with `PAGE_SIZE`.
 */
const REGION_PAGE_SIZE = 30;
/** Number of places that are loaded for the results of last week. */
const LAST_WEEK_COUNT = { [Type.RANK_TYPE_TOTAL]: 105, [Type.RANK_TYPE_REGION]: 55 } as const;
/** The next page of a list is loaded when the player scrolls this close to its end. In design units. */
const PRELOAD_DISTANCE = 600;
const SPINNER_HALF_TURN_SECONDS = 4;

/**
 * An entry of the region dropdown. `chooseRegionList` reads a missing `title` as RANK_TITLE_NONE,
 * which makes `isChoosingRegion` true and brings up the picker.
 */
interface RegionChoice extends Choice {
  /** The list that this entry selects. undefined for the entry "change region". */
  readonly title?: Title;
}

/**
 * The page of the league. It shows what `TabRankViewController` has loaded for the selected list, so a late response
 * can't appear in the wrong list.
 */
@registerClass('TabRankView')
export class TabRankView extends BaseView<'remote/-tabrank/main/prefab/tab_rank_view'> implements LeaguePage {
  curType: Type = Type.RANK_TYPE_WEEK;
  popouts: AwardPopouts | undefined;
  starPopouts: AwardPopouts | undefined;
  /**
   * Receives the page while the fields below are still unset, so the constructor of `GradeRoad`
   * must not use them. Nodes that `onInit` looks up aren't ready at that point either.
   */
  private readonly road = new GradeRoad(this);
  /**
   * The row bound to each list node, so that a node that is rendered again keeps its
   * `TabRankItem`. `OwnRow` holds the same map, so change its entries and don't replace it. The
   * player's own two rows are not entered here.
   */
  private readonly rows = new Map<Node, TabRankItem>();
  /**
   * Keys of the requests that are running. The method that adds a key removes it after its
   * request. Keys of an earlier visit may remain for a while, but they contain the old visit
   * number and so don't block the new visit.
   */
  private readonly loading = new Set<string>();
  /**
   * Keys of lists that couldn't be loaded. Without them, `load` and `updateView` would call each
   * other endlessly after a failure. `selectList` removes the key of the list it selects, which
   * permits another attempt.
   */
  private readonly failedLists = new Set<string>();
  private picker: RegionPicker | undefined;
  private ownRow: OwnRow | undefined;
  /**
   * The list that is drawn now, or undefined while it is loading or a region is being chosen.
   * `onRenderItem` and `onScrolling` read it, so `show` sets it before it changes the number of
   * items.
   */
  private shown: RankList | undefined;
  /**
   * Number of the current visit. It changes when the page is hidden, so that asynchronous steps of an earlier visit can
   * stop.
   */
  private visitNumber = 0;
  /**
   * True from the start of `open` until its last steps. It stays true if the page is hidden in
   * between, which is how `onActive` knows that the opening must be repeated.
   */
  private isOpeningLeague = false;
  /** Values of `weekStartTime()` and `isShowingResults()` at the last check. */
  private shownWeek = '';

  override onInit(): void {
    const [awards, stars] = [this.getNodeWithName('detailAwardRoot'), this.getNodeWithName('starNumRoot')];
    if (awards) this.popouts = new AwardPopouts(awards);
    if (stars) this.starPopouts = new AwardPopouts(stars);
    const [up, down] = [this.getNodeWithName('rank_item_myself_up'), this.getNodeWithName('rank_item_myself_down')];
    this.ownRow = new OwnRow(this.bindRow(up), this.bindRow(down), this.rows);
    // The picker gets the `regions` object of this moment, so the controller's `onGameStart`,
    // which replaces that object, has to run before the page is initialized.
    this.picker = new RegionPicker(
      this,
      this.rules.regions,
      (province, city) => void this.confirmRegion(province, city),
    );
    this.setupList();
    if (this.tabs) this.tabs.selectIndexChanged = (_, tab) => this.changeTab(TABS[tab] ?? Type.RANK_TYPE_WEEK);
    const regions = this.regionChoice;
    if (regions) regions.ItemClickEvent = (choice) => this.chooseRegionList(choice as RegionChoice);
    this.addClickEventListenerByName('change_rank', () => void this.onChangeDayRankBtnClick());
    this.addClickEventListenerByName('star_icon', () => Entry.getController('TabRankRuleViewController')?.showView());
    this.addClickEventListenerByName('tip', () => Entry.getController('TabRankTipViewController')?.showView());
    this.addEventListener(EventName.TAB_RANK_SCROLLING, () => this.hideBubbles());
    this.loopCall(0, 1, () => this.tick());
  }

  override onOpen(): void {
    // Does nothing if the page is already open.
    if (!this.isOpening) return;
    this.rules.reportOpenRankList();
    this.startOpening();
  }

  /** Called when the page becomes visible. If the page was hidden during its opening, repeats the opening. */
  override onActive(): void {
    if (!this.rules.isFocused) return;
    if (this.isOpeningLeague) this.startOpening();
    else this.refresh();
  }

  override onOpenAnimationComplete(): void {
    this.nextFrameCall(() => startGuide('checkTabRankRuleGuide'));
  }

  /** Called when the page is hidden. Clears the lists, so that they are loaded again later. */
  override onInactive(): void {
    // Changes `key` as well, so a response that arrives during the next visit is recognized as
    // late.
    this.visitNumber++;
    this.rules.clearRankData();
    this.failedLists.clear();
    PlatformManager.instance.platform?.cleanLogin();
  }

  override onDestroy(): void {
    this.rules.clearRankData();
  }

  get rules(): TabRankViewController {
    return this.viewController as TabRankViewController;
  }

  /**
   * The grade that belongs to the weekly list on display. It is 0 until `requestRegionInfo` has
   * delivered the grades for the present week, so the page is refreshed after that request.
   */
  get grade(): number {
    return this.rankDay === LAST_WEEK ? this.rules.LastStage : this.rules.CurStage;
  }

  get honorRoot(): Node | undefined {
    return this.getNodeWithName('honorDropRoot');
  }

  /**
   * Creates a new node at each call and keeps no reference to it, so the caller is responsible for
   * it. Returns undefined if the prefab isn't found.
   */
  dequeueAvatar(): Node | undefined {
    const prefab = this.getPrefabWithName('avatar');
    return prefab && instantiate(prefab);
  }

  /** Updates the page if it is visible and its opening has ended. */
  refresh(): void {
    if (this.isActive() && !this.isOpeningLeague) this.updateView();
  }

  /**
   * Sends an event instead of hiding the bubbles directly. The listener added in `onInit` calls
   * `hideBubbles`, and other listeners of the event can react too.
   */
  closeDetailAward(): void {
    this.eventManager?.dispatchEvent(EventName.TAB_RANK_SCROLLING);
  }

  /** -1 while the weekly list shows the results of last week, otherwise 0. */
  private get rankDay(): number {
    return this.curType === Type.RANK_TYPE_WEEK && isShowingResults() ? LAST_WEEK : 0;
  }

  /**
   * True on the region tab if the player has no province or has asked for another one. With
   * `ProvinceId` 12, the title RANK_TITLE_REGION_PROVINCE gives false and RANK_TITLE_NONE gives
   * true; with `ProvinceId` 0, both give true.
   */
  private get isChoosingRegion(): boolean {
    const { rules } = this;
    const isChangingRegion = rules.CurSelectedTitle === Title.RANK_TITLE_NONE;
    return this.curType === Type.RANK_TYPE_REGION && (!rules.ProvinceId || isChangingRegion);
  }

  private get tabs(): SelectGroup | undefined {
    return this.getComponentWithName('today_tab_bg', SelectGroup);
  }

  private get scroll(): ScrollView | undefined {
    return this.getComponentWithName('scroll_view', ScrollView);
  }

  private get list(): List | undefined {
    return this.getComponentWithName('list', List);
  }

  private get regionChoice(): QXDropDown | undefined {
    return this.getComponentWithName('region_dropdown', QXDropDown);
  }

  /** Identifies the visible list, so that a late response can be recognized. */
  private get key(): string {
    return `${this.visitNumber}:${this.curType}:${this.rankDay}:${this.rules.CurSelectedTitle}:${this.rules.ProvinceId}`;
  }

  private startOpening(): void {
    const tip = Entry.getController('TabRankTipViewController');
    // The explanation is requested before `open` begins. `open` waits for it to close only if
    // there are rewards to settle; otherwise the page loads while the explanation may still be
    // visible. It is requested at each opening until `isFirstShow` has been set to false.
    void this.open(tip?.isFirstShow ? runForPage(() => showAndWait(tip)) : undefined);
  }

  /** Shows the unclaimed results of past weeks, then the weekly list. */
  private async open(explanationClosed: Promise<void> | undefined): Promise<void> {
    const { visitNumber } = this;
    this.curType = Type.RANK_TYPE_WEEK;
    this.rules.resetTitle();
    this.isOpeningLeague = true;
    this.setNodeActive('mask', true);
    try {
      this.show(undefined);
      const rewards = Entry.getController('TabRankRewardViewController');
      if (rewards?.HasUnclaimed) {
        // Loads the grade of last week first, because the chests depend on it.
        await this.rules.requestRegionInfo();
        await explanationClosed;
        if (visitNumber === this.visitNumber) await rewards.settle(this.boundNode.toWorld());
      }
      // Stops here if the page was hidden during the steps above.
      if (visitNumber !== this.visitNumber) return;
      // These three requests run during the animation and aren't awaited. What arrives early is
      // stored without being drawn, and `selectList` draws it at the end. If the weekly list fails
      // during the animation, the failure isn't recorded, so `selectList` requests it once more.
      void this.rules.requestHonor().then(() => this.refresh());
      void this.rules.requestRegionInfo().then(() => this.refresh());
      void this.load(0, PAGE_SIZE);
      await this.setAnim();
    } catch (error) {
      // Continues with the steps below, so an error in the rewards or the animation still ends
      // with the mask removed and the weekly list selected.
      Logger.error('The page of the league could not be opened.', error);
    }
    // Leaves the mask and `isOpeningLeague` set on purpose: the visit is over, and the next
    // `onActive` starts the opening again.
    if (visitNumber !== this.visitNumber) return;
    this.isOpeningLeague = false;
    this.setNodeActive('mask', false);
    this.selectList(Type.RANK_TYPE_WEEK);
    void this.displayWxLoginBtn();
  }

  private async setAnim(): Promise<void> {
    await delayPromise(0.5);
    void this.getComponentWithName('cat', Skeleton)?.playInto('in', 'daiji');
    // The opening lasts until this animation has ended. If the skeleton is missing, it ends at
    // once.
    await this.getComponentWithName('star', Skeleton)?.playInto('in', 'daiji');
  }

  private setupList(): void {
    this.list?.setItemRenderEvent((node, index) => this.onRenderItem(node, index));
    this.list?.init();
    const place = this.scroll?.node;
    place?.on(ScrollEvent.Scrolling, () => this.onScrolling(), this);
    place?.on(ScrollEvent.Began, () => this.closeDetailAward(), this);
  }

  private bindRow(node: Node | undefined): TabRankItem | undefined {
    if (!node) return undefined;
    const row = new TabRankItem(this);
    row.bindNode(node);
    return row;
  }

  private onRenderItem(node: Node, index: number): void {
    const row = this.rows.get(node) ?? this.bindRow(node);
    const player = this.shown?.rankList[index];
    // The list has one item more than players. With 20 players, the item with index 20 finds no
    // player, and its node is made inactive.
    node.active = player !== undefined;
    if (!row || !player) return;
    this.rows.set(node, row);
    // The player's own row takes its title from the controller, so a newly chosen title appears
    // without loading the list again. The copy leaves the stored list unchanged.
    const isMe = player.rankId === this.shown?.selfRank;
    row.setData(isMe ? { ...player, title: this.rules.CurSelectedHonor } : player, isMe);
  }

  private hideBubbles(): void {
    this.popouts?.hideAll();
    this.starPopouts?.hideAll();
    this.regionChoice?.hideDropItems();
  }

  private changeTab(type: Type): void {
    // A tap on the selected tab does nothing, unless its list has failed: then the tap serves as a
    // retry.
    if (type === this.curType && !this.failedLists.has(this.key)) return;
    if (type === Type.RANK_TYPE_TOTAL) this.rules.reportOpenPeakRank();
    if (type === Type.RANK_TYPE_REGION) this.rules.reportOpenRegionRank();
    this.selectList(type);
  }

  /** Selects a list and shows it from its top. */
  private selectList(type: Type): void {
    // The order matters. The type is compared before it is replaced, and `key` depends on both the
    // type and the title, so the failure can be removed only after both are set. The tab index
    // comes last: if setting it calls `changeTab`, that finds the type already selected and
    // returns.
    if (this.curType !== type) this.rules.resetTitle();
    this.curType = type;
    this.failedLists.delete(this.key);
    if (this.tabs) this.tabs.selectedIndex = TABS.indexOf(type as (typeof TABS)[number]);
    this.closeDetailAward();
    void this.scroll?.scrollTo({ y: 0 });
    this.updateView();
  }

  private updateView(): void {
    if (this.isChoosingRegion) {
      this.show(undefined);
      // A grade above 0 proves that the region info was loaded this week, so a missing province
      // really means that none was chosen. With 0 the server is asked first.
      if (this.rules.CurStage) this.picker?.show();
      else void this.loadRegion();
      return;
    }
    this.picker?.hide();
    const list = this.rules.getRankData(this.curType, this.rankDay);
    if (!list && !this.failedLists.has(this.key)) void this.load(0, PAGE_SIZE);
    this.show(list);
  }

  /**
   * Asks the server whether the player has already chosen a region. If the request fails, the player can still choose
   * one.
   */
  private async loadRegion(): Promise<void> {
    const { key } = this;
    if (this.loading.has(key)) return;
    this.loading.add(key);
    this.showLoading();
    const isKnown = await this.rules.requestRegionInfo();
    this.loading.delete(key);
    if (!this.isActive()) return;
    this.showLoading();
    if (!this.isChoosingRegion) return;
    if (isKnown) this.updateView();
    else this.picker?.show();
  }

  /**
   * Loads up to `count` places after the place `from`. Can be called freely, since a second call
   * for the same key returns at once.
   */
  private async load(from: number, count: number): Promise<void> {
    const { key } = this;
    if (this.loading.has(key)) return;
    this.loading.add(key);
    this.showLoading();
    try {
      await this.rules.requestRankData(this.curType, this.rankDay, from, count);
    } catch (error) {
      Logger.warn('A list of the league could not be loaded.', error);
    } finally {
      this.loading.delete(key);
    }
    if (!this.isActive()) return;
    if (key === this.key && !this.isOpeningLeague) {
      // Judged by the stored list and not by the error. If a further page fails, the earlier pages
      // stay visible without a message, and scrolling can request the page again.
      const hasFailed = !this.rules.getRankData(this.curType, this.rankDay);
      if (hasFailed) this.failedLists.add(key);
      if (hasFailed) TipsManager.instance?.show('UI_internet_error');
      this.updateView();
    }
    this.showLoading();
  }

  private show(list: RankList | undefined): void {
    this.shown = list;
    const isWeek = this.curType === Type.RANK_TYPE_WEEK;
    const isRegion = this.curType === Type.RANK_TYPE_REGION;
    this.setNodeActive('stageContent', isWeek);
    this.setNodeActive('standing', !isWeek);
    this.setNodeActive('change_rank', !isWeek);
    this.setNodeActive('region_dropdown', isRegion && this.rules.ProvinceId > 0);
    const hasFailed = this.failedLists.has(this.key);
    // Visible after a failure or for a loaded list without players. While the list is still
    // loading, `list` is undefined and the node stays hidden.
    this.setNodeActive('nobody', hasFailed || (list !== undefined && !list.rankList.length));
    const emptyText = this.rankDay ? 'league_nobody_had' : 'league_nobody_has';
    this.setText('empty', i18nManager.getLabel(hasFailed ? 'league_not_delivered' : emptyText));
    if (isWeek) this.road.show(this.grade, list?.selfRank ?? 0, list?.rankList ?? [], this.rankDay === LAST_WEEK);
    else this.showStanding(list);
    if (isRegion) this.fillRegions();
    // An empty row at the end of the list leaves space for the player's own row.
    if (this.list) this.list.numItems = list?.rankList.length ? list.rankList.length + 1 : 0;
    if (list) this.ownRow?.setData(this.ownPlayerData(list));
    this.updateOwnRow();
  }

  private showStanding(list: RankList | undefined): void {
    // A place of 0 means that the player isn't in the list, so a text replaces the number. Place
    // 12 gives the label `league_place` with 12.
    const { selfRank = 0 } = list ?? {};
    const isPeak = this.curType === Type.RANK_TYPE_TOTAL;
    this.setNodeActive('peak_picture', isPeak);
    this.setNodeActive('home_picture', this.isChoosingRegion);
    this.setNodeActive('shine', isPeak || this.isChoosingRegion);
    const unrankedText = i18nManager.getLabel(this.isChoosingRegion ? 'league_regions' : 'league_not_listed');
    this.setText('standing_place', selfRank ? i18nManager.getLabel('league_place', [selfRank]) : unrankedText);
    this.setText('standing_hint', i18nManager.getLabel(isPeak ? 'league_peak_hint' : 'league_regions_hint'));
  }

  private ownPlayerData({ selfRank, selfValue }: RankList): LeaguePlayer {
    const { CurSelectedHonor: title, CurStage: weekRankGrade } = this.rules;
    return { ...ownPlayer(selfRank, selfValue), title, weekRankGrade };
  }

  private updateOwnRow(): void {
    this.ownRow?.update(this.shown?.rankList.length ? this.shown.selfRank : undefined);
  }

  private onScrolling(): void {
    // Comes before the checks below, because the player's own row has to follow the scrolling even
    // when no page is left to load.
    this.updateOwnRow();
    const { scroll, shown } = this;
    if (!scroll || !shown || shown.isComplete || this.loading.has(this.key)) return;
    // With a largest offset of 2000, the next page is requested from an offset of 1400 on. If
    // `pageAfter` has no further page, the list is marked as complete, and later scrolling stops
    // at the check above.
    if (scroll.offset.y < scroll.maxOffset.y - PRELOAD_DISTANCE) return;
    const nextPage = pageAfter(this.curType, shown);
    if (nextPage) void this.load(nextPage.pageRankId, nextPage.pageCount);
    else this.rules.endList(this.curType, this.rankDay);
  }

  /** Called every second. Reloads the lists if a new week begins or the results of last week are over. */
  private tick(): void {
    if (!this.isActive()) return;
    this.setText('countdown1', timeLeftText());
    const time = `${TickManager.weekStartTime()}:${isShowingResults()}`;
    if (time === this.shownWeek) return;
    // The first check has nothing to compare with, so it just remembers the value.
    const isFirst = !this.shownWeek;
    this.shownWeek = time;
    if (isFirst || this.isOpeningLeague) return;
    // Has to come before `selectList`, which would otherwise find the old list and not load a new
    // one. The type doesn't change here, so the player's choice between province and city is kept.
    this.rules.clearRankData();
    void this.rules.requestRegionInfo().then(() => this.refresh());
    this.selectList(this.curType);
  }

  private fillRegions(): void {
    const { ProvinceId, CityId, regions, CurSelectedTitle } = this.rules;
    const choices: RegionChoice[] = [
      { text: regions.nameOfProvince(ProvinceId), title: Title.RANK_TITLE_REGION_PROVINCE },
      ...(CityId ? [{ text: regions.nameOfCity(CityId), title: Title.RANK_TITLE_REGION_CITY }] : []),
      { text: i18nManager.getLabel('league_change_region') },
    ];
    // Finds nothing while another region is being chosen, since the last entry has no title. The
    // label then falls back to the text for changing the region.
    const shown = choices.find(({ title }) => title === CurSelectedTitle);
    const { regionChoice } = this;
    regionChoice?.pushItemDatas(choices);
    if (regionChoice) regionChoice.CurSelectedData = shown;
    setLabelText(regionChoice?.node.find('descLabel'), shown?.text ?? i18nManager.getLabel('league_change_region'));
  }

  private chooseRegionList({ title = Title.RANK_TITLE_NONE }: RegionChoice): void {
    if (title === this.rules.CurSelectedTitle) return;
    if (!title && !canChangeRegion()) {
      TipsManager.instance?.show('monday_change_region');
      // Puts the dropdown back to the list that is still selected, as the tap was refused.
      this.fillRegions();
      return;
    }
    // Must be set before the next line, because the controller uses this title to tell the list of
    // the city from that of the province. The load that `selectList` would start has the same key
    // and is dropped, so the larger page size applies.
    this.rules.CurSelectedTitle = title;
    if (title && !this.rules.getRankData(Type.RANK_TYPE_REGION)) void this.load(0, REGION_PAGE_SIZE);
    this.selectList(Type.RANK_TYPE_REGION);
  }

  private async confirmRegion(province: number, city: number): Promise<void> {
    this.setNodeActive('mask', true);
    this.showLoading(true);
    const isChanged = await this.rules.requestChangeRegionInfo(province, city);
    // Checks just that the page still exists: the mask and the spinner must be reset even if the
    // page was hidden meanwhile. The list is selected only if the page is active.
    if (!this.isValid()) return;
    this.setNodeActive('mask', false);
    this.showLoading();
    if (!isChanged) {
      // A player without a province isn't told that the time for changes is over; for them a
      // refusal counts as a connection error.
      const isLate = this.rules.ProvinceId > 0 && !canChangeRegion();
      TipsManager.instance?.show(isLate ? 'monday_change_region' : 'UI_internet_error');
      return;
    }
    // The title may still be RANK_TITLE_NONE, which would keep the picker open. The reset leads to
    // the list of the new province.
    this.rules.resetTitle();
    if (this.isActive()) this.selectList(this.curType);
  }

  private async onChangeDayRankBtnClick(): Promise<void> {
    const { rules, curType } = this;
    if (curType !== Type.RANK_TYPE_TOTAL && curType !== Type.RANK_TYPE_REGION) return;
    if (curType === Type.RANK_TYPE_REGION && !rules.ProvinceId) {
      TipsManager.instance?.show('please_select_region');
      return;
    }
    const { key } = this;
    // Captured before the first `await`, while the tap is still being handled, and used after the
    // list has arrived.
    const continueTouch = captureTouch();
    // If the activity opened after the present week began, there is no last week to show and no
    // request is sent. With a week start of 1000, an opening time of 1200 gives true and 900 gives
    // false.
    const isFirstWeek = (rules.activity?.startOpenTime ?? 0) > TickManager.weekStartTime();
    if (!isFirstWeek && !rules.getRankData(curType, LAST_WEEK)) {
      this.showLoading(true);
      await rules.requestRankData(curType, LAST_WEEK, 0, LAST_WEEK_COUNT[curType]).catch((error: unknown) => {
        Logger.warn('The list of last week could not be loaded.', error);
      });
      this.showLoading();
    }
    if (!this.isActive() || key !== this.key) return;
    // Separates two cases after the request: undefined means that loading failed, while an empty
    // list means that there were no results. Each has its own message.
    const past = rules.getRankData(curType, LAST_WEEK);
    if (!isFirstWeek && past?.rankList.length)
      continueTouch(() => Entry.getController('TabPastRankViewController')?.showView(curType));
    else TipsManager.instance?.show(isFirstWeek || past ? 'no_last_region' : 'UI_internet_error');
  }

  private async displayWxLoginBtn(): Promise<void> {
    const place = this.getNodeWithName('screen');
    if (!place || !canAskForProfile() || !(await askForProfile(place)) || !this.isActive()) return;
    // Once the profile has been given, the stored lists are dropped, so that `selectList` requests
    // them again from the server.
    this.rules.clearRankData();
    this.selectList(Type.RANK_TYPE_WEEK);
  }

  /**
   * Without an argument, the spinner follows the visible list, whichever request has just ended.
   * Callers pass true for requests that aren't entered in `loading`, and call it again without an
   * argument afterwards.
   */
  private showLoading(isLoading = this.loading.has(this.key)): void {
    const spinner = this.getNodeWithName('loading');
    // Returning when nothing changes also prevents a second endless tween on the same node.
    if (!spinner || spinner.active === isLoading) return;
    spinner.active = isLoading;
    if (isLoading) tween(spinner).by(SPINNER_HALF_TURN_SECONDS, { angle: -180 }).repeatForever().start();
    else engine.tweens.stopAllByTarget(spinner);
  }
}
