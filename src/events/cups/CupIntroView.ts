/*
 * Shows a cup's window, which switches between a page of achievements and a page of levels. onOpen
 * settles which cup the window is for, fills the achievement cells and picks the page and buttons.
 * A repeating call then refreshes the countdown and drops the achievements when they no longer
 * apply. Claims pass from a cell to the view controller, and onRewardAchieve redraws the matching
 * cell.
 */
import { BoardController } from '#board/registry/BoardController';
import { setCountersAboveDim } from '#common/setCountersAboveDim';
import { Prefab } from '#engine/assets/assets';
import { ScrollView } from '#engine/components/ScrollView';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { AchieveCell } from './AchieveCell';
import type { CupAchieveData } from './CupAchieveData';
import {
  type CupIntroOpening,
  type CupIntroViewController,
  CupIntroSelectType as Page,
} from './CupIntroViewController';

@registerClass('CupIntroView')
export class CupIntroView extends BaseView<'remote/-cup/intro/prefab/cup_intro_view'> {
  private cupId = '';
  private cells: readonly AchieveCell[] = [];

  override onInit(): void {
    const group = this.getComponentWithName('select_group', SelectGroup);
    if (group) group.selectIndexChanged = (_group, index) => this.showPage(index);
    this.addClickEventListenerByName('go_btn', () => void this.controller.goToBoard(this.cupId));
    this.loopCall(1, 1, () => this.updateTime());
  }

  override onOpen(opening?: Partial<CupIntroOpening>): void {
    // Set first, because hasAchievements and canGoToBoard below depend on it.
    this.cupId = opening?.cupId ?? this.controller.curCupId;
    const achievements = this.controller.getSortAchieveDatas();
    // The progress is one comma-separated string: ids 3 and 4 with values 20 and 5 give
    // "3_20,4_5".
    trackEvent('levelChallenge_tasklist_open', {
      activity_name: Entry.getController('CupController')?.getActivityName() ?? '',
      task_progress: achievements.map(({ id, value }) => `${id}_${value}`).join(),
      task_finish: achievements.filter((each) => each.isRewarded()).length,
    });
    this.showAchievements(achievements);
    this.setNodeActive('achieve_select', this.hasAchievements);
    // A requested page counts only if there are achievements; otherwise the level page is shown.
    this.showPage(this.hasAchievements ? (opening?.type ?? Page.ACHIEVE) : Page.LEVEL);
    this.setNodeActive('go_btn', this.canGoToBoard);
    this.setNodeActive('foot', this.hasAchievements && !this.canGoToBoard);
    this.updateTime();
    setCountersAboveDim(true, this.boundNode);
  }

  /**
   * Reverses the setCountersAboveDim(true) call that onOpen makes.
   */
  override onClose(): void {
    setCountersAboveDim(false);
  }

  /**
   * Finds the cell by object identity, so it needs the same object that setData received. Without
   * a match nothing happens.
   */
  onRewardAchieve(achievement: CupAchieveData): void {
    this.cells.find((cell) => cell.data === achievement)?.updateView();
  }

  /** True if the window shows achievements. Only the event's cup has them. */
  private get hasAchievements(): boolean {
    const { controller } = this;
    const isRunning = (controller.getLimitCupData()?.interval ?? 0) > 0;
    // The remaining time matters only if the window was opened for the event's cup: 30 seconds
    // left passes, 0 does not.
    return controller.isInLimitCupActivity() || (controller.isLimitCupId(this.cupId) && isRunning);
  }

  /**
   * In the cup module the time limit is not checked; elsewhere the cup must still be running.
   */
  private get canGoToBoard(): boolean {
    if (Entry.getManager('TabBarManager')?.isInCupModule) return !BoardController.inTabBoardView();
    return Entry.getController('CupController')?.userCupData?.getCupData(this.cupId)?.isChallenging() ?? false;
  }

  private showPage(page: Page): void {
    const group = this.getComponentWithName('select_group', SelectGroup);
    // The group's selectIndexChanged also calls showPage, so writing only a different index keeps
    // the two from triggering each other repeatedly.
    if (group && group.selectedIndex !== page) group.selectedIndex = page;
    this.setNodeActive('achieve_task_container', page === Page.ACHIEVE);
    this.setNodeActive('level_task_container', page === Page.LEVEL);
  }

  private updateTime(): void {
    if (!this.isActive()) return;
    this.setText(
      'countdown_label',
      TickManager.formatActivityButtonTime(this.controller.getLimitCupData()?.interval ?? 0),
    );
    // The active state of achieve_select tells whether the switch is still to be made, so later
    // ticks stop here and leave the page alone.
    if (this.hasAchievements || !this.getNodeWithName('achieve_select')?.active) return;
    // Hides the achievements if the event has ended while the window was open.
    this.setNodeActive('achieve_select', false);
    this.setNodeActive('foot', false);
    this.showPage(Page.LEVEL);
  }

  private showAchievements(achievements: readonly CupAchieveData[]): void {
    const content = this.getComponentWithName('table_view', ScrollView)?.content;
    const template = this.getAssetWithName('achieve_cell', Prefab);
    if (!content || !template) return;
    this.cells = achievements.map((data, i) => {
      // Cells are reused by position between openings: after 3 cells, a list of 5 creates only 2
      // more.
      const cell = this.cells[i] ?? new AchieveCell(this);
      if (!cell.node) {
        const node = instantiate(template);
        content.addChild(node);
        cell.bindNode(node);
        cell.onClaim = (each, from) => this.controller.rewardAchieve(each, from);
      }
      cell.setData(data);
      return cell;
    });
  }

  private get controller(): CupIntroViewController {
    return this.viewController as CupIntroViewController;
  }
}
