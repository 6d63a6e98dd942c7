import { PlayerManager } from '#data/PlayerManager';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { i18nManager } from '#framework/texts/i18nManager';
import { shortenName } from '#framework/texts/shortenName';
import { TipsManager } from '#framework/views/TipsManager';
import { QXDropDown } from '#framework/widgets/QXDropDown';
import type { AwardPopouts } from '#rank/common/AwardPopouts';
import { BaseRankItem, type RankPage } from '#rank/common/BaseRankItem';
import { nameOf, type RankedPlayer } from '#rank/common/RankedPlayer';
import { EnRankType as List, type RankTitle, type RewardItem } from '#schema/pb';
import { chestOf, nameOfGrade, rewardsOfPlace, shortStars, zoneOf } from './grades';
import type { Choice } from './TabChoiceItem';
import type { TabRankViewController } from './TabRankViewController';

export interface LeaguePlayer extends RankedPlayer {
  /** The title that the player shows to others. */
  readonly title?: RankTitle | undefined;
  readonly weekRankGrade: number;
}

export interface LeaguePage extends RankPage {
  readonly rules: TabRankViewController;
  readonly curType: List;
  /** The player's grade last week if the page shows last week's results. Otherwise the grade in this week. */
  readonly grade: number;
  readonly starPopouts: AwardPopouts | undefined;
  readonly honorRoot: Node | undefined;
  refresh(): void;
}

/** Above this number of stars, the row shows a short text such as "12W", and a tap shows the exact number. */
const MAX_EXACT_STARS = 100_000;
/** The tab bar covers the list of titles below this height. In world coordinates. */
const TAB_BAR_TOP = 140;

/** A row with one player of the league. In their own row, players can choose the title that others see. */
@registerClass('TabRankItem')
export class TabRankItem extends BaseRankItem {
  declare readonly page: LeaguePage;
  private stars = 0;

  override onInit(): void {
    super.onInit();
    const bubble = this.getNodeWithName('starNumDetail');
    const anchor = this.getNodeWithName('star_root_flag');
    if (bubble && anchor) {
      this.page.starPopouts?.pushAwardNode(bubble);
      this.addClickEventListenerByName('prop_container', () => {
        this.page.popouts?.hideAll();
        if (this.stars > MAX_EXACT_STARS) this.page.starPopouts?.refreshDetailAwards(bubble, anchor);
      });
      this.addClickEventListenerByName('award', () => this.page.starPopouts?.hideAll());
    }
    this.setupHonors();
    this.addEventListener(EventName.TAB_RANK_SCROLLING, () => this.honors?.hideDropItems());
  }

  override setData(player: LeaguePlayer, isMe = false): void {
    super.setData(player, isMe);
    const { rankId } = player;
    const { curType, grade, rules } = this.page;
    const isWeek = curType === List.RANK_TYPE_WEEK;
    this.setNodeActive('norank', false);
    this.setNodeActive('noenterrank', rankId === 0);
    this.setText('noenterrank', curType === List.RANK_TYPE_TOTAL ? '1000+' : '100+');
    this.setText('name', shortenName(nameOf(player), isWeek ? 7 : 13));
    this.showStars(rankId ? player.value : this.starsOutsideList());
    this.setText('honorLabel', this.infoTextOf(player, isMe));
    const zone = isMe && isWeek ? zoneOf(grade, rankId) : undefined;
    this.setNodeActive('stage', zone !== undefined);
    if (zone) this.setSpriteFrame('stage', this.page.getSpriteFrameWithName(`treetop_${zone}`));
    this.setSpriteFrame('award', this.getSpriteFrameWithName(`rank_box0${chestOf(grade, rankId)}`));
    const canChoose = isMe && rules.rankTitles.length > 0;
    this.setNodeActive('honor_arrow', canChoose);
    this.honors?.setClickOpenStatus(canChoose);
    if (canChoose) this.fillHonors(player.title);
  }

  /**
   * Returns the rewards for a place. Only the weekly list has rewards, and only for players who have won a star in that
   * week.
   */
  protected awardsOf(rank: number): readonly RewardItem[] {
    const wins = this.page.curType === List.RANK_TYPE_WEEK && (this.data?.value ?? 0) > 0;
    return wins ? rewardsOfPlace(this.page.grade, rank) : [];
  }

  protected infoTextOf({ title, weekRankGrade }: LeaguePlayer, isMe: boolean): string {
    const { rules } = this.page;
    if (title) return this.nameOfHonor(title);
    if (isMe && rules.rankTitles.length) return i18nManager.getLabel('league_choose_title');
    return i18nManager.getLabel('league_in_grade', [nameOfGrade(isMe ? rules.CurStage : weekRankGrade)]);
  }

  private nameOfHonor({ title, rankId, provinceId, cityId }: RankTitle): string {
    return this.page.rules.getTitleName(title, rankId, provinceId, cityId);
  }

  private get honors(): QXDropDown | undefined {
    return this.getComponentWithName('honorContent', QXDropDown);
  }

  /**
   * Returns the stars for the player's own row if the player is not in the list. The server does not send them in this
   * case.
   */
  private starsOutsideList(): number {
    const { curType, rules } = this.page;
    if (curType === List.RANK_TYPE_TOTAL) return PlayerManager.instance?.userData.playerData.totalBornStar ?? 0;
    return curType === List.RANK_TYPE_REGION ? rules.presonalWeekRankValue : 0;
  }

  private showStars(stars: number): void {
    this.stars = stars;
    this.setText('count', shortStars(stars));
    this.setText('starLabel', stars);
  }

  private setupHonors(): void {
    const { honors } = this;
    const [bubble, anchor] = [this.getNodeWithName('honor_content'), this.getNodeWithName('honorRoot')];
    const root = this.page.honorRoot;
    if (!honors || !bubble || !anchor || !root) return;
    root.addChild(bubble);
    honors.onClick = () => {
      // The titles open below the row, or above it if the tab bar would cover them.
      const below = anchor.toWorld();
      const fitsBelow = below.y - bubble.height / 2 > TAB_BAR_TOP;
      const above = this.boundNode.toWorld({ x: anchor.x, y: -anchor.y });
      bubble.position = root.toLocal(fitsBelow ? below : above);
    };
    honors.ItemClickEvent = (choice) => void this.selectHonor((choice as HonorChoice).honor);
  }

  private fillHonors(worn: RankTitle | undefined): void {
    const { honors } = this;
    const { rules } = this.page;
    const choices = rules.rankTitles.map((honor): HonorChoice => ({ honor, text: this.nameOfHonor(honor) }));
    honors?.pushItemDatas(choices);
    if (honors) honors.CurSelectedData = choices.find(({ honor }) => honor.rankTitleId === worn?.rankTitleId);
  }

  private async selectHonor(honor: RankTitle): Promise<void> {
    if (!(await this.page.rules.requestChangeHonor(honor.rankTitleId))) TipsManager.instance?.show('UI_internet_error');
    if (this.isValid()) this.page.refresh();
  }

  private setSpriteFrame(name: string, frame: Sprite['spriteFrame']): void {
    const sprite = this.getComponentWithName(name, Sprite);
    if (sprite) sprite.spriteFrame = frame;
  }
}

interface HonorChoice extends Choice {
  readonly honor: RankTitle;
}
