import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { showAndWait } from '#framework/views/showAndWait';
import { BpPassCardViewTriggerType, type MainLinePass } from '../MainLinePass';
import { PassReward } from '../PassReward';
import { BasePassCardView, type PassParts, pulse } from '../screen/BasePassCardView';
import type { PassList } from '../screen/PassList';
import { TaskPanel } from './TaskPanel';

/** The page of the daily tasks and their pass. A panel with the tasks is below the list of levels. */
export abstract class MainLineBpPassCardView extends BasePassCardView {
  protected override readonly parts: PassParts = {
    heads: [{ track: PassReward.Middle, button: 'pay_btn', price: 'pay_btn_node', paid: 'pass_buy03' }],
    claimAll: 'get_all_node',
    rules: 'idear_btn',
  };
  private taskPanel: TaskPanel | undefined;

  override onInit(): void {
    this.taskPanel = new TaskPanel(this);
    super.onInit();
    this.addClickEventListenerByName('get_all_btn', () => void this.claimAll());
    this.addEventListener(EventName.MAIN_BP_TASK_VALUE_UPDATE, () => this.refresh());
    pulse(this.getNodeWithName('pay_btn_node'));
  }

  override onOpen(trigger?: unknown): void {
    const dailyTasks = Entry.getController('MainBPController');
    if (dailyTasks) dailyTasks.RefreshFlag = false;
    const shown = typeof trigger === 'number' ? trigger : BpPassCardViewTriggerType.NONE;
    this.taskPanel?.show();
    this.showLevels(shown, () => this.rules.reachedLevels > 1);
    if (!this.rules.isOpen || this.pass?.getFinishAll()) this.taskPanel?.hide();
  }

  override refresh(): void {
    super.refresh();
    this.taskPanel?.refresh();
    const { pass } = this;
    if (!pass) return;
    const hasAllRewards = pass.getNotHasNextRewards();
    this.setNodeActive('get_all_text', hasAllRewards);
    this.setNodeActive('finish_all_text', !hasAllRewards && pass.getFinishAll());
    this.setNodeActive('exp_label', !hasAllRewards && !pass.getFinishAll());
  }

  /** Does nothing, because this page has no separate window for a new level. */
  protected override async announceLevel(): Promise<void> {}

  /** Scrolls through all levels, then opens the help window. */
  protected override async showAllLevels(list: PassList): Promise<void> {
    await list.scrollThroughLevels();
    if (this.isActive()) await showAndWait(Entry.getController('MainLineBpPassCardRuleViewController'));
  }

  /** Claims all rewards immediately, then scrolls to the current level. */
  protected override onMoreToClaim(): void {
    super.onMoreToClaim();
    void this.claimAll().then(() => this.isActive() && this.list?.scrollTo(this.rules.getUnGetedIndex(), 0.3));
  }

  /** Claims all rewards. After the last level, also removes the cell from the order bar. */
  protected override async claimAll(): Promise<void> {
    await super.claimAll();
    if (this.pass?.getFinishAll()) Entry.getController('MainBPController')?.updateOrderBar();
  }

  private get pass(): MainLinePass | undefined {
    return Entry.getController('MainLineBpPassCardViewController');
  }
}
