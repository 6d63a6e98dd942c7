import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { PlayerManager } from '#data/PlayerManager';
import { Button } from '#engine/components/Button';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { EngineEvent, engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import { startRetriedLoad } from '#framework/assets/retryUntilLoaded';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { SDKManager } from '#platform/SDKManager';
import { CardController } from '../CardController';
import { CardGroupSelectType } from '../CardDefine';
import { CardHelper } from '../CardHelper';
import type { CardGroupData } from '../records/CardGroupData';
import type { CardViewController } from './CardViewController';
import { CardGroupLayer, GroupList } from './GroupList';
import { introduceSeasons } from './introduceSeasons';
import { COLUMNS } from './list/LayeredList';
import { PassBar } from './PassBar';
import { RecordPlayer } from './RecordPlayer';

const { MATCH, MAIN } = CardGroupSelectType;
const TAB_BAR_HEIGHT = 140;
/** Maximum number of rows with which the picture below the list is shown. */
const MAX_ROWS_WITH_PICTURE = 2;
/**
 * The album page opens the season's pass automatically only if the player has reached this level of the pass and can
 * claim a reward.
 */
const MIN_PASS_LEVEL = 3;

const cards = () => CardController.instance;

/** The album page. Its two tabs show the album of the season and the permanent albums. */
@registerClass('CardView')
export class CardView extends BaseView<'remote/-card/cardmain/prefab/card_view'> {
  selectIndex = MAIN;
  private list: GroupList | undefined;
  private records: RecordPlayer | undefined;
  private readonly pass = new PassBar(this);
  private isOutdated = false;

  override onInit(): void {
    this.list = new GroupList(this);
    this.records = new RecordPlayer(this);
    const tabs = this.tabs;
    if (tabs) tabs.selectIndexChanged = (_, album) => void this.changeAlbum(album);
    this.addClickEventListenerByName('introduce_btn', () => this.introduce());
    this.addClickEventListenerByName('center_record_btn', () => this.introduce());
    this.addClickEventListenerByName(
      'left_record_btn',
      () => void this.changeAlbum(this.selectIndex === MAIN ? MATCH : MAIN),
    );
    this.addClickEventListenerByName('pass_click', () =>
      Entry.getController('CardBattlepassViewController')?.showView(),
    );
    for (const event of [EventName.ADD_PASS_EXP, EventName.GET_SINGLE_REWARD_PASS, EventName.PASSCAED_BUY_SUCCESS]) {
      this.addEventListener(event, () => this.pass.update());
    }
    this.addEventListener(EventName.CARD_VIEW_UPDATE, (change) =>
      this.list?.refresh(change?.groupId ? cards()?.getGroupData(change.groupId) : undefined),
    );
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, (change) => {
      if (change?.type === cards()?.activityType) this.updateSeason();
    });
    engine.events.on(EngineEvent.Resize, this.fitListNextFrame, this);
    void this.showSeasonPictures();
    this.loopCall(0, 1, () => this.tick());
  }

  override onOpen(): void {
    this.rules.setupSortGroupDatas();
    this.select(this.inMatch ? MATCH : MAIN);
    this.fitList();
    this.updateView();
    refreshRedDots(RedDotType.MarketView, RedDotType.CardBattlePass);
  }

  override onClose(): void {
    PlayerManager.sync();
  }

  override onDestroy(): void {
    this.records?.stop();
    engine.events.off(EngineEvent.Resize, this.fitListNextFrame, this);
  }

  onViewFocus(): void {
    this.checkUnlockGroups();
    void introduceSeasons().then((isStillOnPage) => {
      if (isStillOnPage && this.rules.isFocused) this.checkShowPassCardView();
    });
  }

  /** Updates the page if it is visible and the season has begun or ended since the last update. */
  updateIfOutdated(): void {
    if (this.isOutdated && this.isActive()) this.updateView();
  }

  /** Releases the cover pictures of the groups. */
  cleanAllIconSpriteFrame(): void {
    this.list?.clearCovers();
  }

  /** Changes to the other tab. Resolves when its groups are visible, so that a tutorial can point at them. */
  async changeAlbum(album: CardGroupSelectType): Promise<void> {
    if (album === this.selectIndex || (album === MATCH && !this.inMatch)) return;
    this.select(album);
    this.updateTime();
    void this.records?.change(album);
    this.setNodeActive('readers', false);
    await this.list?.replaceGroups(this.cardGroupDatas);
    if (!this.isActive() || this.selectIndex !== album) return;
    this.updateReaders();
    this.checkUnlockGroups();
  }

  async scrollToGuideGroup(): Promise<void> {
    const group = this.guideGroup;
    if (group && this.list?.scrollTo(group, 0.3)) await delayPromise(0.5);
  }

  get mainAlbumRect(): Rect | undefined {
    return this.tabs?.selectedIndexNode[MAIN]?.node.visibleWorldBounds;
  }

  /** Area of the group that the tutorial points at, in world coordinates. undefined while the group is not visible. */
  get guideGroupRect(): Rect | undefined {
    const group = this.isActive() ? this.guideGroup : undefined;
    return group && this.list?.viewOf(group, CardGroupLayer.TOP)?.node?.worldBounds;
  }

  private get guideGroup(): CardGroupData | undefined {
    return cards()?.getGroupData(this.rules.guideCardData?.groupId ?? '');
  }

  private get rules(): CardViewController {
    return this.viewController as CardViewController;
  }

  private get tabs(): SelectGroup | undefined {
    return this.getComponentWithName('select_group', SelectGroup);
  }

  private get inMatch(): boolean {
    return cards()?.cardActivityValid ?? false;
  }

  private get cardGroupDatas(): readonly CardGroupData[] {
    return this.selectIndex === MATCH ? this.rules.sortCurMatchGroupDatas : this.rules.sortMainGroupDatas;
  }

  private select(album: CardGroupSelectType): void {
    this.selectIndex = album;
    if (this.tabs) this.tabs.selectedIndex = album;
    // Only the tab that is not selected can have a red dot.
    this.setNodeActive('match_reddot', album === MAIN && this.inMatch);
    this.setNodeActive('main_reddot', album === MATCH);
  }

  private updateView(): void {
    const { inMatch } = this;
    this.isOutdated = false;
    this.list?.show(this.cardGroupDatas);
    this.updateReaders();
    this.records?.placeRecords(this.selectIndex, inMatch);
    this.pass.update();
    this.setNodeActive('match_select', inMatch);
    const left = this.getComponentWithName('left_record_btn', Button);
    if (left) left.interactable = inMatch;
    for (const name of ['left_record_btn', 'rest'] as const) this.setNodeActive(name, inMatch);
    const [normal, selected] = [
      this.getComponentWithName('tab_normal', Sprite),
      this.getComponentWithName('tab_select', Sprite),
    ];
    if (normal) normal.enabled = inMatch;
    const frame = this.getSpriteFrameWithName(inMatch ? 'tab_select' : 'tab_single_select');
    if (selected && frame) selected.spriteFrame = frame;
    this.updateTime();
  }

  private updateTime(): void {
    const { inMatch } = this;
    this.setNodeActive('match_over_prompt', !inMatch);
    this.setNodeActive('time_container', inMatch && this.selectIndex === MATCH);
    this.tick();
  }

  private tick(): void {
    const end = cards()?.cardActivity?.intervalToClose() ?? 0;
    if (this.inMatch) this.setText('countdown_label', TickManager.formatActivityButtonTime(end));
  }

  /** Updates the page when the season begins or ends. */
  private updateSeason(): void {
    this.rules.setupSortGroupDatas();
    if (!this.inMatch) this.select(MAIN);
    this.isOutdated = true;
    this.updateIfOutdated();
  }

  /**
   * Opens the locked groups of the selected tab whose condition is fulfilled, such as a room that the player has
   * reached.
   */
  private checkUnlockGroups(): void {
    const opened = this.cardGroupDatas.filter((group) => group.isLocked() && CardHelper.canUnlockCardGroup(group.id));
    for (const group of opened) group.setUnlock();
    if (opened.length) void this.list?.open(opened);
  }

  private checkShowPassCardView(): void {
    const rules = cards();
    const pass = Entry.getController('CardBattlepassViewController');
    rules?.checkPassCardUpgrade();
    if (!pass || !this.inMatch || !SDKManager.Pay.hasPay || rules?.hadCardGuide()) return;
    if ((pass.isOpen || pass.isOver) && pass.isHasUnGeted() && pass.reachedLevels >= MIN_PASS_LEVEL) pass.showView();
  }

  private introduce(): void {
    const matchId = cards()?.curMatchId ?? '';
    Entry.getController('CardIntroduceViewController')?.showViewWithData({ type: this.selectIndex, matchId });
  }

  /** Shows the characters below the list (`readers`) only if the list is short. */
  private updateReaders(): void {
    this.setNodeActive('readers', this.cardGroupDatas.length <= MAX_ROWS_WITH_PICTURE * COLUMNS);
  }

  /** Sets the height of the list in the next frame, because the safe area may not have been updated yet. */
  private fitListNextFrame(): void {
    this.nextFrameCall(this.fitList);
  }

  /** Sets the height of the list so that it ends at the tab bar. */
  private fitList(): void {
    const table = this.getNodeWithName('group_table_view');
    if (!table) return;
    this.getNodeWithName('content')?.getComponent(Widget)?.updateAlignment();
    table.height = table.toWorld().y - TAB_BAR_HEIGHT;
  }

  /**
   * Shows the season's pictures on its tab, and on its record in the record player. The title of the tab stays hidden
   * until the first attempt to load them has ended.
   */
  private async showSeasonPictures(): Promise<void> {
    const titles = ['match_title_normal', 'match_title_select'] as const;
    for (const title of titles) this.setNodeActive(title, false);
    const season = cards()?.cardActivity?.activityParam ?? '';
    const load = async () => {
      await this.rules.loadMatchAtlasPromise(season);
      return CardHelper.matchRecordAtlas;
    };
    const { firstAttempt, result } = startRetriedLoad('The pictures of the season', load, () => this.isValid());
    await firstAttempt;
    if (!this.isValid()) return;
    for (const title of titles) this.setNodeActive(title, true);
    const atlas = await result;
    if (!atlas || !this.isValid()) return;
    const pictures = {
      record_match: 'match_record',
      match_title_normal: 'match_normal_title',
      match_title_select: 'match_select_title',
    } as const;
    for (const [name, frame] of Object.entries(pictures)) {
      const sprite = this.getComponentWithName(name as keyof typeof pictures, Sprite);
      const picture = atlas.getSpriteFrame(frame);
      if (sprite && picture) sprite.spriteFrame = picture;
    }
  }
}
