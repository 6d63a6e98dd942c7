import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { dayNumber } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { List } from '#framework/widgets/List';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { PlatformManager } from '#platform/PlatformManager';
import type { EnRankType } from '#schema/pb';
import { askForProfile, canAskForProfile } from '#shell/profileLogin';
import type { AwardPopouts } from './common/AwardPopouts';
import type { BaseRankItem, RankPage } from './common/BaseRankItem';
import { ownPlayer, type RankedPlayer } from './common/RankedPlayer';
import type { RankList } from './RankLists';
import type { RankListsController } from './RankListsController';

const YESTERDAY = -1;
const SPINNER_HALF_TURN_SECONDS = 4;

/**
 * Base class for a page with ranking lists under tabs, for today and yesterday. It always shows what its controller has
 * loaded for the selected list, so a late response can't appear in the wrong list.
 */
export abstract class RankListsView<Template extends keyof PrefabNodes = never>
  extends BaseView<Template>
  implements RankPage
{
  popouts: AwardPopouts | undefined;
  protected hasFailed = false;
  protected shownList: RankList | undefined;
  protected readonly rows = new Map<Node, BaseRankItem>();
  private type: EnRankType | undefined;
  private day = 0;

  /**
   * Types of the lists, in the order of the tabs. The page opens with the first list. Only this list can also be shown
   * for yesterday.
   */
  protected abstract readonly tabTypes: readonly [EnRankType, ...EnRankType[]];
  protected abstract get controller(): RankListsController;
  protected abstract createRow(): BaseRankItem;
  /** Called when a list is selected, and when a request for a list has ended. */
  protected abstract updateContent(isLoading: boolean): void;

  /** Number of places that the page shows outside of the list's rows, for example on a podium. */
  protected get placesOutsideRows(): number {
    return 0;
  }

  protected get curType(): EnRankType {
    return this.type ?? this.tabTypes[0];
  }

  protected get isToday(): boolean {
    return this.day !== YESTERDAY;
  }

  override onInit(): void {
    const { list, tabs } = this;
    list?.setItemRenderEvent((node, index) => this.onRenderItem(node, index));
    list?.init();
    if (tabs) tabs.selectIndexChanged = (_, tab) => this.changeTab(this.tabTypes[tab]);
    this.scroll?.node.on(ScrollEvent.Began, () => this.closeDetailAward(), this);
  }

  override onOpen(): void {
    this.selectList(this.tabTypes[0], 0);
    void this.displayWxLoginBtn();
  }

  override onClose(): void {
    this.controller.clearRankData();
    PlatformManager.instance.platform?.cleanLogin();
  }

  dequeueAvatar(): Node | undefined {
    const prefab = this.getPrefabWithName('avatar');
    return prefab && instantiate(prefab);
  }

  protected get scroll(): ScrollView | undefined {
    return this.nodeHolder?.getComponentWithName('scroll_view', ScrollView);
  }

  /**
   * Called when the player starts to scroll, or when a list is selected. If the list could not be loaded before, it can
   * now be requested again.
   */
  protected closeDetailAward(): void {
    this.hasFailed = false;
  }

  protected onChangeDayRankBtnClick(): void {
    const startTime = this.controller.activity?.startOpenTime ?? 0;
    const isFirstDay = dayNumber(startTime) === dayNumber(TickManager.timestamp);
    if (this.isToday && isFirstDay) TipsManager.instance?.show('UI_no_eode');
    else this.selectList(this.tabTypes[0], this.isToday ? YESTERDAY : 0);
  }

  /** Shows the selected list from its top. If it could not be loaded before, it is requested again. */
  protected reloadList(): void {
    this.selectList(this.curType, this.day);
  }

  protected load(): void {
    const { curType, day } = this;
    void this.controller.requestRankData(curType, day).then((isLoaded) => {
      if (!this.isActive()) return;
      if (curType === this.curType && day === this.day) this.hasFailed = !isLoaded;
      this.updateView();
    });
  }

  /** Returns the player's own data. Without a place in today's list, the player's score is taken from the pass. */
  protected ownPlayerData({ selfRank, selfValue }: RankList): RankedPlayer {
    const points = this.isToday ? (this.controller.pass?.rankedPoints ?? 0) : 0;
    return ownPlayer(selfRank, selfRank ? selfValue : points);
  }

  private get list(): List | undefined {
    return this.nodeHolder?.getComponentWithName('list', List);
  }

  private get tabs(): SelectGroup | undefined {
    return this.nodeHolder?.getComponentWithName('today_tab_bg', SelectGroup);
  }

  private changeTab(type: EnRankType | undefined): void {
    if (type !== undefined && type !== this.curType) this.selectList(type, this.day);
  }

  private selectList(type: EnRankType, day: number): void {
    this.closeDetailAward();
    this.type = type;
    this.day = day;
    if (this.tabs) this.tabs.selectedIndex = this.tabTypes.indexOf(type);
    void this.scroll?.scrollTo({ y: 0 });
    this.updateView();
  }

  private updateView(): void {
    const { curType, day, controller } = this;
    const list = controller.getRankData(curType, day);
    if (!list && !this.hasFailed && !controller.isLoading(curType, day)) this.load();
    const isLoading = !list && controller.isLoading(curType, day);
    this.showLoading(isLoading);
    this.updateRankList(list);
    this.updateContent(isLoading);
  }

  /** Shows the rows of the list. If the list has only become longer, the visible rows are not rendered again. */
  private updateRankList(list: RankList | undefined): void {
    const before = this.shownList?.rankList[0];
    const count = Math.max(0, (list?.rankList.length ?? 0) - this.placesOutsideRows);
    this.shownList = list;
    if (!this.list) return;
    if (before !== undefined && before === list?.rankList[0]) this.list.setCountInPlace(count);
    else this.list.numItems = count;
  }

  private onRenderItem(node: Node, index: number): void {
    const player = this.shownList?.rankList[index + this.placesOutsideRows];
    if (!player) return;
    const row = this.rows.get(node) ?? this.createRow();
    if (!this.rows.has(node)) row.bindNode(node);
    this.rows.set(node, row);
    row.setData(player, player.rankId === this.shownList?.selfRank);
  }

  private async displayWxLoginBtn(): Promise<void> {
    const place = this.nodeHolder?.getNodeWithName('screen');
    if (!place || !canAskForProfile() || !(await askForProfile(place)) || !this.isActive()) return;
    this.controller.clearRankData();
    this.selectList(this.tabTypes[0], 0);
  }

  private showLoading(isLoading: boolean): void {
    const spinner = this.nodeHolder?.getNodeWithName('loading');
    if (!spinner || spinner.active === isLoading) return;
    spinner.active = isLoading;
    if (isLoading) tween(spinner).by(SPINNER_HALF_TURN_SECONDS, { angle: -180 }).repeatForever().start();
    else engine.tweens.stopAllByTarget(spinner);
  }
}
