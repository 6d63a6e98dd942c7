import { PlayerManager } from '#data/PlayerManager';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { dayNumber } from '#framework/GameDate';
import { Logger } from '#framework/Logger';
import { TickManager } from '#framework/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { Clock } from '#framework/widgets/Clock';
import { List } from '#framework/widgets/List';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { PlatformManager } from '#platform/PlatformManager';
import { type RewardItem, EnRankType as Type } from '#schema/pb';
import { askForProfile, canAskForProfile } from '#shell/profileLogin';
import type { BaseRankViewController } from './BaseRankViewController';
import { BaseSltGroupViewController } from './BaseSltGroupViewController';
import { AwardPopouts } from './common/AwardPopouts';
import type { RankPage } from './common/BaseRankItem';
import type { RankedPlayer } from './common/RankedPlayer';
import { RankItem } from './RankItem';
import type { RankList } from './RankLists';

/** The lists by their tabs; the first one opens. */
const TABS = [Type.RANK_TYPE_DAY, Type.RANK_TYPE_GROUP, Type.RANK_TYPE_TOTAL] as const;
const [FIRST] = TABS;
const YESTERDAY = -1;
/** The next places are fetched so far above the end of a list, in design units. */
const AHEAD = 800;
const TURN = 4;

/**
 * The lists of one ranking, with the player's own row always in sight. Whatever comes, it draws what its controller
 * holds of the chosen list: so an answer may be late, and never shows another one.
 */
export abstract class BaseRankView
  extends BaseView<'remote/-passCard/-mainPassCard/rank/prefab/main_rank_view'>
  implements RankPage
{
  popouts: AwardPopouts | undefined;
  private curType: Type = FIRST;
  private rankDay = 0;
  private hasFailed = false;
  private shown: RankList | undefined;
  private readonly rows = new Map<Node, RankItem>();
  private ownUp: RankItem | undefined;
  private ownDown: RankItem | undefined;
  private clock: Clock | undefined;

  viewPrefabDirectory(): string {
    return this.rules.ranking.folder;
  }

  override onInit(): void {
    const popoutRoot = this.getNodeWithName('detailAwardRoot');
    if (popoutRoot) this.popouts = new AwardPopouts(popoutRoot);
    this.ownUp = this.bindRow(this.getNodeWithName('rank_item_myself_up'));
    this.ownDown = this.bindRow(this.getNodeWithName('rank_item_myself_down'));
    const clock = this.getNodeWithName('clock');
    this.clock = new Clock(this);
    if (clock) this.clock.bindNode(clock);
    this.setupRankList();
    if (this.tabs) this.tabs.selectIndexChanged = (_, tab) => this.changeTab(TABS[tab] ?? FIRST);
    this.addClickEventListenerByName('btn_close', () => this.rules.hideView());
    this.addClickEventListenerByName('change_rank', () => this.onChangeDayRankBtnClick());
    this.addClickEventListenerByName('refresh_btn', () => void this.onSelectRandomGroup());
    this.addClickEventListenerByName('retry_btn', () => this.choose(this.curType, this.rankDay));
    this.addClickEventListenerByName('tip', () => this.rules.rulePage?.showView());
    this.addEventListener(this.rules.ranking.scrolling, () => this.popouts?.hideAll());
  }

  override onOpen(): void {
    const { activity } = this.rules;
    this.clock?.setTimeOutByWhatTime(activity?.endOpenTime ?? 0);
    this.setNodeActive('group_tab', activity?.isOnline() ?? false);
    this.choose(FIRST, 0);
    void this.displayWxLoginBtn();
  }

  override onOpenAnimationComplete(): void {
    if (!this.rules.rulesSeen.isSeen) this.rules.rulePage?.showView();
  }

  override onClose(): void {
    this.clock?.hideTimeOut();
    this.rules.clearRankData();
    PlatformManager.instance.platform?.cleanLogin();
  }

  dequeueAvatar(): Node | undefined {
    const prefab = this.getPrefabWithName('avatar');
    return prefab && instantiate(prefab);
  }

  awardsOf(rank: number): readonly RewardItem[] {
    return this.rules.awardsOf(this.curType, rank);
  }

  /** What the player needs for the next place, while more can be earned. */
  goalOf({ rankId, value }: RankedPlayer): string {
    const { activityOpen, pass } = this.rules;
    if (!activityOpen || this.rankDay === YESTERDAY || !rankId) return '';
    const next = this.shown?.rankList[rankId - 2];
    if (next) return `再得 ${next.value - value + 1} ${pass?.pass.unit ?? '分'}，前进一名`;
    return rankId === 1 ? '现在是第一名' : '';
  }

  protected onChangeDayRankBtnClick(): void {
    const begin = this.rules.activity?.startOpenTime ?? 0;
    if (this.rankDay === YESTERDAY) this.choose(FIRST, 0);
    else if (dayNumber(begin) === dayNumber(TickManager.timestamp)) TipsManager.instance?.show('UI_no_eode');
    else this.choose(FIRST, YESTERDAY);
  }

  protected async onSelectRandomGroup(): Promise<void> {
    const { rules } = this;
    if (!rules.groupMax) await rules.requestMaxSltGroup();
    if (!this.isActive()) return;
    if (!rules.groupMax) {
      Logger.info('当前没有组别');
      TipsManager.instance?.show('UI_internet_error');
      return;
    }
    const choice = Entry.getControllerByName(`${rules.family}SltGroupViewController`, BaseSltGroupViewController);
    if (await choice?.popUpGroupSltPanel()) rules.clearRankData();
    else Logger.info('group not change');
    if (this.isActive()) this.choose(this.curType, this.rankDay);
  }

  private get rules(): BaseRankViewController {
    return this.viewController as BaseRankViewController;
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

  private setupRankList(): void {
    this.list?.setItemRenderEvent((node, index) => this.onRenderItem(node, index));
    this.list?.init();
    const place = this.scroll?.node;
    place?.on(ScrollEvent.Scrolling, () => this.onScrolling(), this);
    place?.on(ScrollEvent.Began, () => this.closeDetailAward(), this);
  }

  private bindRow(node: Node | undefined): RankItem | undefined {
    if (!node) return undefined;
    const row = new RankItem(this);
    row.bindNode(node);
    return row;
  }

  private onRenderItem(node: Node, index: number): void {
    const row = this.rows.get(node) ?? this.bindRow(node);
    const player = this.shown?.rankList[index];
    if (!row || !player) return;
    this.rows.set(node, row);
    row.setData(player, player.rankId === this.shown?.selfRank);
  }

  private closeDetailAward(): void {
    this.hasFailed = false;
    this.eventManager?.dispatchEvent(this.rules.ranking.scrolling);
  }

  private changeTab(type: Type): void {
    if (type !== this.curType) this.choose(type, this.rankDay);
  }

  /** Begins a list from its top. */
  private choose(type: Type, day: number): void {
    this.closeDetailAward();
    this.curType = type;
    this.rankDay = day;
    if (this.tabs) this.tabs.selectedIndex = TABS.indexOf(type as (typeof TABS)[number]);
    void this.scroll?.scrollTo({ y: 0 });
    this.updateView();
  }

  private load(): void {
    const { curType, rankDay } = this;
    void this.rules.requestRankData(curType, rankDay).then((hasCome) => {
      if (!this.isActive()) return;
      if (curType === this.curType && rankDay === this.rankDay) this.hasFailed = !hasCome;
      this.updateView();
    });
  }

  private updateView(): void {
    const { curType, rankDay } = this;
    const list = this.rules.getRankData(curType, rankDay);
    if (!list && !this.hasFailed && !this.rules.isLoading(curType, rankDay)) this.load();
    const isLoading = !list && this.rules.isLoading(curType, rankDay);
    this.showLoading(isLoading);
    this.handleNodeVisible();
    this.setNodeActive('topRankItems', !isLoading && !list?.rankList.length);
    this.setNodeActive('empty', !this.hasFailed);
    this.setNodeActive('failed', this.hasFailed);
    this.updateRankList(list);
    this.updateMeRank();
    this.refreshMeRank();
    this.tryUpdateRankGroup();
  }

  private handleNodeVisible(): void {
    const { curType } = this;
    const { activityOpen, hasSelectedGroup, ranking } = this.rules;
    const isToday = this.rankDay === 0;
    const isGroup = curType === Type.RANK_TYPE_GROUP;
    this.setNodeActive('refresh_btn', isGroup && !hasSelectedGroup && activityOpen);
    this.setNodeActive('clock', ranking.clockOn.includes(curType));
    this.setNodeActive('change_rank', ranking.yesterdayOn.includes(curType));
    this.setNodeActive('today_tab_bg', isToday);
    this.setNodeActive('yesterdayTabNode', !isToday);
    this.setNodeActive('ystday_sprite', isToday);
    this.setNodeActive('today_sprite', !isToday);
  }

  /** Rows that show already stay as they are when only further places have come. */
  private updateRankList(list: RankList | undefined): void {
    const before = this.shown?.rankList ?? [];
    const now = list?.rankList ?? [];
    this.shown = list;
    if (!this.list) return;
    if (before.length > 0 && before[0] === now[0]) this.list.grow(now.length);
    else this.list.numItems = now.length;
  }

  private updateMeRank(): void {
    const { shown } = this;
    for (const row of [this.ownUp, this.ownDown]) if (shown) row?.setData(this.me(shown), true);
  }

  private me({ selfRank, selfValue }: RankList): RankedPlayer {
    const save = PlayerManager.instance?.userData;
    const { avatarUrl = '', sysAvatarId = '', avatarFrameId = '' } = save?.getAvatarData() ?? {};
    const points = this.rankDay === YESTERDAY ? 0 : (this.rules.pass?.passCardValue ?? 0);
    return {
      rankId: selfRank,
      value: selfRank ? selfValue : points,
      userId: save?.userId ?? '',
      nickName: save?.playerData.nickName || '我',
      level: save?.playerData.level ?? 1,
      avatarUrl,
      systemAvatar: sysAvatarId,
      avatarBox: avatarFrameId,
    };
  }

  /** The own row sticks to the edge behind which it lies, and to the lower one without a place. */
  private refreshMeRank(): void {
    const edge = this.shown && this.edgeOfMe(this.shown.selfRank);
    this.ownUp?.setNodeActive(this.ownUp.boundNode, edge === 'up');
    this.ownDown?.setNodeActive(this.ownDown.boundNode, edge === 'down');
  }

  private edgeOfMe(selfRank: number): 'up' | 'down' | undefined {
    if (!selfRank) return 'down';
    const inView = [...this.rows.values()].filter((row) => row.boundNode.parent);
    const mine = inView.find((row) => row.rankId === selfRank);
    if (!mine) return inView.some((row) => row.rankId < selfRank) ? 'down' : 'up';
    const height = heightOf(mine);
    if (height <= heightOf(this.ownDown)) return 'down';
    return height - 5 < heightOf(this.ownUp) ? undefined : 'up';
  }

  private onScrolling(): void {
    this.refreshMeRank();
    const { scroll } = this;
    if (scroll && !this.hasFailed && scroll.offset.y > scroll.maxOffset.y - AHEAD) this.onLoadNextPage();
  }

  private onLoadNextPage(): void {
    const list = this.rules.getRankData(this.curType, this.rankDay);
    if (list?.isComplete || this.rules.isLoading(this.curType, this.rankDay)) return;
    Logger.info('正在拉取数据');
    this.load();
  }

  private tryUpdateRankGroup(): void {
    const isGroup = this.curType === Type.RANK_TYPE_GROUP;
    const group = this.rules.getRankGroupData(this.curType);
    this.setNodeActive('day_rank_group', isGroup && group !== undefined);
    this.setText('day_group', `第 ${group} 组`);
    if (!isGroup || group !== undefined) return;
    void this.rules.requestRankGroup().then((isKnown) => {
      if (isKnown && this.isActive()) this.tryUpdateRankGroup();
    });
  }

  private async displayWxLoginBtn(): Promise<void> {
    const place = this.getNodeWithName('screen');
    if (!place || !canAskForProfile() || !(await askForProfile(place)) || !this.isActive()) return;
    this.rules.clearRankData();
    this.choose(FIRST, 0);
  }

  private showLoading(isLoading: boolean): void {
    const spinner = this.getNodeWithName('loading');
    if (!spinner || spinner.active === isLoading) return;
    spinner.active = isLoading;
    if (isLoading) tween(spinner).by(TURN, { angle: -180 }).repeatForever().start();
    else engine.tweens.stopAllByTarget(spinner);
  }
}

/** Where a row stands on the screen; a hidden one has not been moved to its edge yet. */
function heightOf(row: RankItem | undefined): number {
  row?.boundNode.getComponent(Widget)?.updateAlignment();
  return row?.boundNode.toWorld().y ?? 0;
}
