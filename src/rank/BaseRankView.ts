/*
 * Connects the nodes of the ranking page to its controller and supplies the rows, rewards and
 * content that the list base class works with. Scrolling drives two things: the player's own row
 * is updated, and the next page is requested near the end of the list. `updateContent` brings the
 * visible parts in line with the current tab, day and loading state. Several methods wait for the
 * server and check `isActive` afterwards, because the page may have been closed meanwhile.
 */
import { ScrollEvent } from '#engine/components/ScrollView';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { i18nManager } from '#framework/texts/i18nManager';
import { TipsManager } from '#framework/views/TipsManager';
import { Clock } from '#framework/widgets/Clock';
import { type RewardItem, EnRankType as Type } from '#schema/pb';
import type { BaseRankViewController } from './BaseRankViewController';
import { BaseSltGroupViewController } from './BaseSltGroupViewController';
import { AwardPopouts } from './common/AwardPopouts';
import type { BaseRankItem } from './common/BaseRankItem';
import { OwnRow } from './common/OwnRow';
import type { RankedPlayer } from './common/RankedPlayer';
import { RankItem } from './RankItem';
import { RankListsView } from './RankListsView';

/** Distance from the end of a list at which its next page is loaded, in design units. */
const PRELOAD_DISTANCE = 800;
/** With at most this many players, the invitation fits below the list. */
const MAX_PLAYERS_WITH_INVITATION = 3;

/**
 * The page with the lists of an event's ranking. The player's own row stays visible while the list scrolls, and places
 * that give rewards show a chest.
 */
export abstract class BaseRankView extends RankListsView<'remote/-passCard/-mainPassCard/rank/prefab/main_rank_view'> {
  protected readonly tabTypes = [Type.RANK_TYPE_DAY, Type.RANK_TYPE_GROUP, Type.RANK_TYPE_TOTAL] as const;
  private ownRow: OwnRow | undefined;
  private clock: Clock | undefined;

  override viewPrefabDirectory(): string {
    return this.controller.ranking.folder;
  }

  override onInit(): void {
    const popoutRoot = this.getNodeWithName('detailAwardRoot');
    if (popoutRoot) this.popouts = new AwardPopouts(popoutRoot);
    super.onInit();
    // These two rows are separate from the rows of the list. Either is undefined if the prefab
    // lacks its node.
    const [up, down] = [this.pinnedRow('rank_item_myself_up'), this.pinnedRow('rank_item_myself_down')];
    this.ownRow = new OwnRow(up, down, this.rows);
    const clock = this.getNodeWithName('clock');
    this.clock = new Clock(this);
    if (clock) this.clock.bindNode(clock);
    this.scroll?.node.on(ScrollEvent.Scrolling, () => this.onScrolling(), this);
    this.addClickEventListenerByName('btn_close', () => this.controller.hideView());
    this.addClickEventListenerByName('change_rank', () => this.onChangeDayRankBtnClick());
    this.addClickEventListenerByName('refresh_btn', () => void this.onSelectRandomGroup());
    this.addClickEventListenerByName('retry_btn', () => this.reloadList());
    this.addClickEventListenerByName('tip', () => this.controller.rulePage?.showView());
    // `closeDetailAward` dispatches this event too, so the popouts close in both cases.
    this.addEventListener(this.controller.look.scrollEvent, () => this.popouts?.hideAll());
  }

  override onOpen(): void {
    const { activity } = this.controller;
    // Without an activity the clock gets 0 as its end time.
    this.clock?.setTimeOutByWhatTime(activity?.endOpenTime ?? 0);
    this.setNodeActive('group_tab', activity?.isOnline() ?? false);
    super.onOpen();
  }

  override onOpenAnimationComplete(): void {
    // The rules open by themselves until the player has seen them, but only after the opening
    // animation of this page.
    if (!this.controller.rulesSeen.isSeen) this.controller.rulePage?.showView();
  }

  override onClose(): void {
    this.clock?.hideTimeOut();
    super.onClose();
  }

  awardsOf(rank: number): readonly RewardItem[] {
    return this.controller.awardsOf(this.curType, rank);
  }

  /**
   * Returns a text with the points that the player needs for the next better place, or a text for the first place. ""
   * if neither applies.
   */
  goalOf({ rankId, value }: RankedPlayer): string {
    const { activityOpen, pass } = this.controller;
    if (!activityOpen || !this.isToday || !rankId) return '';
    // Places start at 1 and indexes at 0, so the next better place is at `rankId - 2`: for place
    // 5, index 3 holds place 4. For place 1 the index is -1, which gives undefined.
    const next = this.shownList?.rankList[rankId - 2];
    if (next)
      return i18nManager.getLabel('rank_to_next_place', [
        next.value - value + 1,
        pass?.pass.unit ?? i18nManager.getLabel('rank_points'),
      ]);
    // Also reached if the better player is not in the loaded part of the list. The text is then
    // empty.
    return rankId === 1 ? i18nManager.getLabel('rank_is_first') : '';
  }

  protected get controller(): BaseRankViewController {
    return this.viewController as BaseRankViewController;
  }

  protected createRow(): BaseRankItem {
    return new RankItem(this);
  }

  protected updateContent(isLoading: boolean): void {
    this.handleNodeVisible();
    const people = this.shownList?.rankList.length ?? 0;
    this.setNodeActive('topRankItems', !isLoading && !people);
    const canEnter = this.isToday && this.controller.activityOpen;
    // The invitation is for players who can still enter today's ranking but have no place in it.
    // It needs one to three people in the list, since an empty list has its own text.
    this.setNodeActive(
      'few',
      canEnter && !this.shownList?.selfRank && people > 0 && people <= MAX_PLAYERS_WITH_INVITATION,
    );
    this.setText('empty', i18nManager.getLabel(canEnter ? 'rank_nobody_yet' : 'rank_nobody'));
    // Exactly one of `empty` and `failed` is active, so a failed request is not presented as an
    // empty ranking.
    this.setNodeActive('empty', !this.hasFailed);
    this.setNodeActive('failed', this.hasFailed);
    // The data comes before the update, so that the row is not placed with old content. Without a
    // list the old data stays, but the update still runs with no own place.
    if (this.shownList) this.ownRow?.setData(this.ownPlayerData(this.shownList));
    this.ownRow?.update(this.shownList?.selfRank);
    this.tryUpdateRankGroup();
  }

  protected override closeDetailAward(): void {
    super.closeDetailAward();
    this.eventManager?.dispatchEvent(this.controller.look.scrollEvent);
  }

  private async onSelectRandomGroup(): Promise<void> {
    const { controller } = this;
    // The number of groups is requested only while it is unknown or 0. If it is still missing
    // afterwards, the player gets an error tip and no selection opens.
    if (!controller.groupMax) await controller.requestMaxSltGroup();
    if (!this.isActive()) return;
    if (!controller.groupMax) {
      Logger.info('当前没有组别');
      TipsManager.instance?.show('UI_internet_error');
      return;
    }
    const choice = Entry.getControllerByName(`${controller.family}SltGroupViewController`, BaseSltGroupViewController);
    // The stored lists belong to the old group, so they must be cleared before the reload below.
    // If the group has not changed, they are kept.
    if (await choice?.popUpGroupSltPanel()) controller.clearRankData();
    else Logger.info('group not change');
    if (this.isActive()) this.reloadList();
  }

  private pinnedRow(name: 'rank_item_myself_up' | 'rank_item_myself_down'): BaseRankItem | undefined {
    const node = this.getNodeWithName(name);
    const row = node && this.createRow();
    if (node) row?.bindNode(node);
    return row;
  }

  private handleNodeVisible(): void {
    const { curType, isToday } = this;
    const { activityOpen, hasSelectedGroup, look } = this.controller;
    // The button is offered only on the group tab, while the activity is open and the player has
    // not selected a group yet.
    this.setNodeActive('refresh_btn', curType === Type.RANK_TYPE_GROUP && !hasSelectedGroup && activityOpen);
    this.setNodeActive('clock', look.clockOn.includes(curType));
    this.setNodeActive('change_rank', look.yesterdayOn.includes(curType));
    this.setNodeActive('today_tab_bg', isToday);
    this.setNodeActive('yesterdayTabNode', !isToday);
    this.setNodeActive('ystday_sprite', isToday);
    this.setNodeActive('today_sprite', !isToday);
  }

  private onScrolling(): void {
    this.ownRow?.update(this.shownList?.selfRank);
    const { scroll } = this;
    // With a largest offset of 3000, loading starts once the offset exceeds 2200. After a failure
    // scrolling does not load again, which leaves the next attempt to the `retry_btn` button.
    if (scroll && !this.hasFailed && scroll.offset.y > scroll.maxOffset.y - PRELOAD_DISTANCE) this.onLoadNextPage();
  }

  private onLoadNextPage(): void {
    // Scrolling calls this many times near the end of the list, so a running request must block
    // further ones. The day is passed as 0 for today and -1 for yesterday.
    if (!this.shownList || this.shownList.isComplete || this.controller.isLoading(this.curType, this.isToday ? 0 : -1))
      return;
    Logger.info('正在拉取数据');
    this.load();
  }

  private tryUpdateRankGroup(): void {
    const isGroup = this.curType === Type.RANK_TYPE_GROUP;
    const group = this.controller.getRankGroupData(this.curType);
    this.setNodeActive('day_rank_group', isGroup && group !== undefined);
    this.setText('day_group', i18nManager.getLabel('rank_day_group', [group ?? '']));
    // An unknown group is requested only on the group tab. Until the response arrives its node
    // stays hidden.
    if (!isGroup || group !== undefined) return;
    void this.controller.requestRankGroup().then((isKnown) => {
      // The second call reads the tab again, because the player may have switched tabs during the
      // request. After a negative response nothing is repeated here, so the next attempt comes
      // with the next `updateContent`.
      if (isKnown && this.isActive()) this.tryUpdateRankGroup();
    });
  }
}
