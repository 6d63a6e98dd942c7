/*
 * Fills the leaderboard page of a pass from the list that is currently shown. updateContent
 * spreads this list over the podium, the player's own row and the notices, while the rows below
 * the podium come from createRow. Skin, activity and group numbers are read from the controller,
 * which has to hold the skin before onOpen runs, because the pictures are set only there. The
 * group numbers may arrive later than the list: showGroup then starts loadGroup, which calls
 * showGroup again once they are known.
 */
import { Sprite } from '#engine/components/Sprite';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import { type RewardItem, EnRankType as Type } from '#schema/pb';
import { BaseRankItem, type RankPage } from '../common/BaseRankItem';
import type { RankedPlayer } from '../common/RankedPlayer';
import { RankListsView } from '../RankListsView';
import type { SnowRankViewController } from './SnowRankViewController';
import { SnowTopRankView } from './SnowTopRankView';

/** Names of nodes, and the picture of the skin for each. */
const SKIN_PICTURES = {
  bg01: 'rank_bg01',
  bg02: 'rank_bg02',
  rank_title: 'rank_title',
  rank_content: 'group_bg',
  rule_btn: 'icon_flower',
  today_text_normal_0: 'rank_text01',
  today_text_normal_1: 'rank_text02',
  today_text_normal_2: 'rank_text03',
} as const;
const PODIUM_NODES = ['rank_1', 'rank_2', 'rank_3'] as const;

const twoDigits = (number: number): string => String(number).padStart(2, '0');

/** A row of the leaderboard. It shows no rewards. */
class GardenRow extends BaseRankItem {
  /**
   * isByLevel is a function because a row outlives a change of the list. A plain boolean would
   * keep the value from the moment when the row was created.
   */
  constructor(
    page: RankPage,
    private readonly isByLevel: () => boolean,
  ) {
    super(page);
  }

  override setData(player: RankedPlayer, isMe = false): void {
    super.setData(player, isMe);
    this.setNodeActive('points', !this.isByLevel());
    this.setNodeActive('passLevelIcon', this.isByLevel());
  }

  /**
   * With an empty array, setUpAwards in BaseRankItem hides the chest and returns before it fills
   * the reward cells.
   */
  protected awardsOf(): readonly RewardItem[] {
    return [];
  }

  protected infoTextOf({ level }: RankedPlayer): string {
    return i18nManager.getLabel('xinxilan_dengji', [level]);
  }
}

/** The leaderboard of a pass. The first three players stand on a podium, the others are listed below it. */
@registerClass('SnowRankView')
export class SnowRankView extends RankListsView<'remote/-passCard/-mainPassCard/rank/prefab/snow_rank_view'> {
  protected readonly tabTypes = [Type.RANK_TYPE_DAY, Type.RANK_TYPE_TOTAL, Type.RANK_TYPE_PASS] as const;
  private winners: readonly SnowTopRankView[] = [];
  private ownRow: GardenRow | undefined;
  private isLoadingGroup = false;

  override onInit(): void {
    super.onInit();
    this.winners = PODIUM_NODES.flatMap((name) => {
      const step = this.getNodeWithName(name);
      const winner = new SnowTopRankView(this);
      if (step) winner.bindNode(step);
      return step ? winner : [];
    });
    this.ownRow = this.addOwnRow();
    this.addClickEventListenerByName('btn_close', () => this.controller.hideView());
    this.addClickEventListenerByName('change_rank', () => this.onChangeDayRankBtnClick());
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('SnowRewardViewController')?.showView());
    this.addClickEventListenerByName('go_task_btn', () =>
      this.controller.hideView(this.controller.skin?.settings.onCollectBtnHandle),
    );
    this.loopCall(0, 1, () => this.showTime());
  }

  override onOpen(): void {
    this.updateSkin();
    this.showTime();
    this.setNodeActive('go_task_btn', this.controller.activity?.isOpenCanPlay() ?? false);
    super.onOpen();
  }

  /**
   * Gives back the atlas of the skin. This also clears controller.skin, so the next opening loads
   * the atlas again instead of using released pictures.
   */
  override onDestroy(): void {
    this.controller.releaseSkin();
  }

  protected get controller(): SnowRankViewController {
    return this.viewController as SnowRankViewController;
  }

  private get isByLevel(): boolean {
    return this.curType === Type.RANK_TYPE_PASS;
  }

  /**
   * Has to match the number of entries that updateContent gives to the podium, which are the first
   * ones of the list.
   */
  protected override get placesOutsideRows(): number {
    return PODIUM_NODES.length;
  }

  protected createRow(): BaseRankItem {
    return new GardenRow(this, () => this.isByLevel);
  }

  protected updateContent(isLoading: boolean): void {
    const { curType, isToday, shownList } = this;
    const people = shownList?.rankList ?? [];
    const options = { isByLevel: this.isByLevel, showsAvatarFrame: curType === Type.RANK_TYPE_TOTAL };
    this.winners.forEach((winner, i) => {
      winner.setData(people[i], options);
    });
    // The podium takes up to three players, so with 3 people nobody is left for the rows and the
    // notice appears, while with 4 it is hidden.
    this.setNodeActive('mai_nomail', !isLoading && people.length <= PODIUM_NODES.length);
    this.setNodeActive('today_tab_bg', isToday);
    this.setNodeActive('yesterday_tab_bg', !isToday);
    // The button names the day it leads to, so it offers yesterday while today is shown.
    this.setText('change_rank', i18nManager.getLabel(isToday ? 'rank_yesterday' : 'rank_today'));
    const isRanked = shownList !== undefined && shownList.selfRank > 0;
    this.setNodeActive('me_rank', isRanked);
    // Before a list has arrived, isRanked is false too. Without the test of isLoading, the prompt
    // would appear although the place is not known yet.
    this.setNodeActive('no_rank_prompt', !isLoading && !isRanked);
    if (shownList && isRanked) this.ownRow?.setData(this.ownPlayerData(shownList), true);
    this.showGroup();
  }

  private addOwnRow(): GardenRow | undefined {
    const [place, prefab] = [this.getNodeWithName('me_rank'), this.getPrefabWithName('snow_rank_item')];
    if (!place || !prefab) return undefined;
    const row = new GardenRow(this, () => this.isByLevel);
    const node = instantiate(prefab);
    place.addChild(node);
    row.bindNode(node);
    return row;
  }

  private updateSkin(): void {
    const { skin } = this.controller;
    if (!skin) return;
    for (const [name, picture] of Object.entries(SKIN_PICTURES)) {
      const sprite = this.getComponentWithName(name as keyof typeof SKIN_PICTURES, Sprite);
      if (sprite) sprite.spriteFrame = skin.loadSpriteByName(picture);
    }
    this.setText('no_rank_prompt', i18nManager.getLabel(skin.settings.noRankKey));
  }

  /** Shows the player's group or garden, depending on the list. */
  private showGroup(): void {
    const { controller } = this;
    const { dayRankGroup, totalRankSubgroup } = controller.rankGroupData;
    const isDay = this.curType === Type.RANK_TYPE_DAY;
    const garden = twoDigits(totalRankSubgroup);
    // The day group is shown only in today's list, the garden in both other lists. The number 0
    // means not loaded or not assigned, and hides the content. Garden 7 becomes "07", which gives
    // a key such as "UI_groupb_07".
    const isKnown = isDay ? this.isToday && dayRankGroup > 0 : totalRankSubgroup > 0;
    this.setNodeActive('rank_content', isKnown);
    this.setNodeActive('day_rank_group', isDay);
    this.setNodeActive('total_rank_group', !isDay);
    this.setText('day_group', i18nManager.getLabel('rank_day_group', [dayRankGroup]));
    this.setText('group', i18nManager.getLabel(`${controller.skin?.settings.groupPre}_${garden}`));
    this.setText('sub_group', i18nManager.getLabel(`${controller.skin?.settings.subGroupPre}_${garden}`));
    // updateContent may run again while the request is pending, so the flag prevents a second one.
    if (!dayRankGroup && !this.isLoadingGroup) void this.loadGroup();
  }

  private async loadGroup(): Promise<void> {
    const { curOpenActivityType: type } = this.controller;
    if (type === undefined) return;
    this.isLoadingGroup = true;
    const isKnown = await this.controller.requestRankGroup(type);
    // Is reset before the page is checked. Otherwise, closing the page during the request would
    // block loading after it is opened again. A failed request gets here too, because
    // requestRankGroup resolves to false instead of throwing.
    this.isLoadingGroup = false;
    if (!this.isActive()) return;
    // The groups are shown only if the day group is above 0. showGroup starts loadGroup whenever
    // it is 0, so calling it after such an answer would send one request after another.
    if (!isKnown) TipsManager.instance?.show('UI_internet_error');
    else if (this.controller.rankGroupData.dayRankGroup > 0) this.showGroup();
  }

  private showTime(): void {
    const { activity } = this.controller;
    const isOnline = activity?.isOnline() ?? false;
    const left = activity?.intervalToClose() ?? 0;
    // Without an activity, left is 0 as well, so isOnline has to be tested for both nodes.
    // Otherwise, the page would call a pass over that it knows nothing about.
    this.setNodeActive('time_place', isOnline && left > 0);
    this.setNodeActive('over_label', isOnline && left === 0);
    this.setText('time', TickManager.formatTime(left));
  }
}
