/*
 * Draws one task row and lets the player claim its reward. The row stores no progress itself:
 * refresh reads it from the controller, so it has to be called again whenever the controller's
 * data changes. A tap on the button runs claim, which records the task, hands out the reward,
 * redraws the row and updates the red dots.
 */
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { GamecircleTasksModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { NodeHolder } from '#framework/views/NodeHolder';
import { TipsManager } from '#framework/views/TipsManager';
import { RewardManager } from '#shell/rewards/RewardManager';
import { enableButton } from '../../enableButton';
import type { CircleTaskController } from './CircleTaskController';

const COMPLETED_OPACITY = 240;
const DEFAULT_OPACITY = 255;

/** A task of the game club, with its progress and reward. */
export class CircleTaskItem extends ChildView<'remote/-views/invite/prefab/circle_task_item'> {
  constructor(
    page: BaseView,
    private readonly club: CircleTaskController,
    private readonly row: GamecircleTasksModel,
    /** Called with true when the reward window opens, and with false when it has closed. */
    private readonly onReward: (isOpen: boolean) => void,
    node: Node,
  ) {
    super(page);
    this.bindNode(node);
  }

  override onInit(): void {
    this.setText('dice', i18nManager.getLabel(this.row.TaskTitle, [this.row.OrderNum]));
    this.addClickEventListenerByName('reward_btn', () => this.claim());
    this.showRewards();
    this.refresh();
  }

  /**
   * Can be called repeatedly, since it sets each state in both directions. The reward icons are
   * not touched here, because showRewards adds new nodes on each call and would duplicate them.
   */
  refresh(): void {
    const { club, row } = this;
    const goal = row.OrderNum;
    const isDone = club.isRewarded(row.id);
    // A claimed task shows the full goal even if the controller has no data yet or has cleared it
    // at the daily reset. Otherwise the value is capped: with a goal of 3, a value of 5 gives
    // "3/3" and a full bar, and a value of 2 gives "2/3".
    const value = isDone ? goal : Math.min(goal, club.getDataValue(club.getCircleDataByType(row.TaskType)));
    const isReady = !isDone && value >= goal;
    this.setText('progress_text', `${value}/${goal}`);
    const bar = this.getComponentWithName('progress', ProgressBar);
    if (bar) bar.progress = value / goal;
    this.setNodeActive('complete', isDone);
    this.setNodeActive('reward_btn', !isDone);
    enableButton(this.getComponentWithName('reward_btn', Button), 'green', isReady);
    const ground = this.getComponentWithName('cell_bg', Sprite);
    if (ground) ground.spriteFrame = this.getSpriteFrameWithName(isReady ? 'cell_bg_reward' : 'cell_bg_normal');
    const fade = this.boundNode.getComponent(Opacity);
    if (fade) fade.opacity = isDone ? COMPLETED_OPACITY : DEFAULT_OPACITY;
  }

  private get rewards() {
    return FunctionsUtils.convertConfigPropsToPbDatas(this.row.Reward);
  }

  private showRewards(): void {
    const template = this.getPrefabWithName('res_icon');
    const container = this.getNodeWithName('reward_layout');
    if (!template || !container) return;
    for (const reward of this.rewards) {
      const icon = instantiate(template);
      const nodes = icon.getComponent(NodeHolder);
      RewardManager.showReward(nodes?.getComponentWithName('icon', Sprite), reward);
      const count = nodes?.getComponentWithName('reward_count', Label);
      // The icon alone stands for an amount of 1, so the label is emptied.
      if (count) count.text = reward.amount > 1 ? String(reward.amount) : '';
      container.addChild(icon);
    }
  }

  private claim(): void {
    const { club, row } = this;
    // finishTask adds the task to the completed list at once, so a second tap ends here and grants
    // nothing.
    if (club.isRewarded(row.id)) return;
    // Checks the progress again, because a new day may have begun.
    if (!club.isReached(row)) {
      TipsManager.instance?.show('club_task_open');
      return;
    }
    // `finishTask` saves in the next turn, so the same save contains the reward.
    club.finishTask(row.id);
    // Reported before the reward window is requested, so that true comes before the false sent on
    // closing. ClubTab hides WeChat's button on true and shows it again on false; in the reverse
    // order the button would stay hidden.
    this.onReward(true);
    FunctionsUtils.takeAndShowReward(this.rewards, GetType.GameClubTasks, undefined, () => this.onReward(false));
    this.refresh();
    trackEvent('GameCircleReceive', { task_type: row.TaskType, group_id: club.cricleTaskData?.groupId || '0' });
    // The claim changes the result of getHasUnFinishTask, on which the dot for GameClubTask
    // depends.
    refreshRedDots(RedDotType.Invite, RedDotType.GameClubTask);
  }
}
