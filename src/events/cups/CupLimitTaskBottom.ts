/*
 * Draws the order cell for the order that gives a cup's trophy, using the cup's record in the user
 * data. `updateView()` picks the visible nodes from that record, while a repeating call rewrites
 * only the countdown until the cup's time is over. Restarting goes through a confirmation, and
 * then through the inherited `restartCall`.
 */
import { PlayerManager } from '#data/PlayerManager';
import type { Prefab } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import { orderWidth } from '#tasks/cells/cellSize';
import { TaskBottom } from '#tasks/cells/TaskBottom';
import type { TaskReward } from '#tasks/orders/BaseTask';
import type { CupData } from './CupData';
import { CupLimitTask } from './CupOrders';
import { confirmRestart } from './confirmRestart';
import { reportedState } from './reportedState';

const TEMPLATE = 'remote/-cup/order/cup_limit_task_bottom';
const rules = () => Entry.getController('CupController');

/**
 * The order cell of a cup's last order. It shows the trophy, the time that is left, and a button to start the cup
 * again.
 */
@registerClass('CupLimitTaskBottom')
export class CupLimitTaskBottom extends TaskBottom {
  /**
   * Result of `isChallenging()` at the last item update. `updateView()` compares against it to
   * rebuild the items only on a change, and `updateCountdown()` uses it to notice that the time
   * has run out.
   */
  private wasOpen = false;

  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
  }

  override onInit(): void {
    super.onInit();
    this.setNodeActive('task_npc', false);
    this.addClickEventListenerByName('click_btn', () => void Entry.getController('CupIntroViewController')?.explain());
    this.addClickEventListenerByName('restart_btn', () => void this.restart());
    this.loopCall(1, 1, () => this.updateCountdown());
  }

  /** Empty, because the cell shows the trophy instead of a customer. */
  override get customer(): string {
    return '';
  }

  /**
   * Needed because overriding only the getter would leave the property without a setter, and an
   * assignment would then throw.
   */
  override set customer(_name: string) {}

  /** Empty, because the cell shows the trophy instead of a list of rewards. */
  override get shownRewards(): TaskReward[] {
    return [];
  }

  override updateView(): void {
    const isOpen = this.cup?.isChallenging() ?? false;
    if (this.task && isOpen !== this.wasOpen) {
      // The cell shows the needed items only while the cup is being played.
      this.wasOpen = isOpen;
      this.updateItems();
    }
    super.updateView();
    this.updateContentSprite();
    // The countdown gives way once the order is ready, so an open cup shows the time only while
    // items are still missing or an animation runs.
    const hasButton = !this.isAnimating && this.isReady && isOpen;
    const canRestart = !this.isAnimating && (this.cup?.canRestart() ?? false);
    // Runs after `super.updateView()`, so the button ends up hidden for a closed cup whatever the
    // base class did with it.
    if (!isOpen) this.completeBtn?.updateVisible(false);
    this.setNodeActive('restart_btn', canRestart);
    this.setNodeActive('end', !isOpen);
    this.setNodeActive('countdown_container', isOpen && !hasButton);
    this.setText('countdown', this.timeLeft);
  }

  updateContentSprite(): void {
    this.getComponentWithName('content', Sprite)?.setFrameByName(`cup_limit_${this.cup?.cupId ?? ''}`);
  }

  updateCountdown(): void {
    if (!this.task || !this.isActive()) return;
    // The first call after the time runs out does a full update. That sets `wasOpen` to false, so
    // later calls only write the text.
    if (this.wasOpen && !this.cup?.isChallenging()) this.updateView();
    else this.setText('countdown', this.timeLeft);
  }

  protected override resize(width: number): void {
    // The cell is never narrower than `orderWidth(2)`. With a final width of 400, the two nodes
    // below get x = 66 - 200 = -134, and the restart button gets a width of 376.
    const least = Math.max(width, orderWidth(2));
    super.resize(least);
    for (const name of ['content', 'click_btn']) {
      const node = this.getNodeWithName(name);
      if (node) node.x = 66 - least / 2;
    }
    const button = this.getNodeWithName('restart_btn');
    if (button) button.width = least - 24;
  }

  private get cup(): CupData | undefined {
    const cupId = this.task instanceof CupLimitTask ? this.task.cupId : '';
    return PlayerManager.instance?.userData.cupData?.getCupData(cupId);
  }

  private get timeLeft(): string {
    return TickManager.formatActivityButtonTime(this.cup?.interval ?? 0);
  }

  /**
   * Keeps the cup and task from the moment of the click, because the cell may change while the
   * confirmation is open. Declining leaves everything as it was.
   */
  private async restart(): Promise<void> {
    const { cup, task } = this;
    if (!cup || !task) return;
    // While a level cup is in progress, a restart is refused unless the rules allow this very cup
    // to be opened.
    if (rules()?.doingLevelCupId && !rules()?.canOpenCupActivity(cup.cupId)) {
      TipsManager.instance?.show('cup_other_running');
      return;
    }
    if (!(await confirmRestart(cup.cupId))) return;
    this.restartCall?.();
    this.updateView();
    trackEvent('levelChallenge_limitedtask_reset', {
      ...reportedState(cup.cupId),
      activity_name: rules()?.getActivityName(cup.cupId) ?? '',
      current_energy_num: PlayerManager.instance?.userResData.getResourceByType(ResourceType.Power) ?? 0,
      passcard_level: Entry.getController('SummerPasscardViewController')?.reachedLevels ?? 0,
      task_id: task.taskId,
    });
  }
}
