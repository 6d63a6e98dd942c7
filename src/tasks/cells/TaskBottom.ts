import { Sprite } from '#engine/components/Sprite';
import { clamp, lerp } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import type { TaskReward } from '../orders/BaseTask';
import { TaskAnimType as Anim, SingleRewardHeight, type TaskAnimType } from '../TaskInterface';
import { BaseTaskBottom } from './BaseTaskBottom';
import { customerPath } from './customers';
import { rewardImageName } from './rewardImage';
import { TaskAnimation } from './TaskAnimation';
import { TaskNPC } from './TaskNPC';
import { TaskRewardIcon } from './TaskRewardIcon';

/** Distance from the right edge of the cell to the center of its rewards. */
const REWARDS_DISTANCE = 42;
/**
 * Position and scale of the customer on a low and on a high order bar. `x` is the distance from the left edge of the
 * cell.
 */
const LOW_BAR = { barHeight: 240, scale: 0.74, x: 60, y: -4 } as const;
const HIGH_BAR = { barHeight: 474, scale: 1.15, x: 74, y: 40 } as const;
const MAX_HEIGHT_SHARE = 1.25;
/** Height of the customer's ears above the feet, before scaling. */
const EAR_HEIGHT = 185;
const REWARD_PADDING = 9;
const SINGLE_ICON_SIZE = 42;
const ICON_SIZE = 32;

/** The default cell of an order: customer, needed items, rewards, and the button that hands in the order. */
@registerClass('TaskBottom')
export class TaskBottom extends BaseTaskBottom {
  taskNPC: TaskNPC | undefined;
  taskAnimation: TaskAnimation | undefined;
  readonly taskRewardIcons: TaskRewardIcon[] = [];
  private customerName = '';

  override onInit(): void {
    super.onInit();
    this.taskAnimation = new TaskAnimation(this);
    this.taskAnimation.bindNode(this.boundNode);
    const customerNode = this.getNodeWithName('task_npc');
    if (!customerNode) return;
    this.taskNPC = new TaskNPC(this);
    this.taskNPC.bindNode(customerNode);
  }

  /** Name of the customer, such as "NPC1". */
  get customer(): string {
    return this.customerName;
  }

  set customer(name: string) {
    this.customerName = name;
    void this.taskNPC?.updataSkeleton(customerPath(name));
  }

  get normalBgName(): string {
    return 'normal_bg';
  }

  get completeBgName(): string {
    return 'complete_bg';
  }

  getBgName(ready: boolean): string {
    return ready ? this.completeBgName : this.normalBgName;
  }

  updateBottomBg(ready: boolean): void {
    this.background?.setFrameByName(this.getBgName(ready));
  }

  protected override updateState(): void {
    super.updateState();
    this.updateRewards();
    this.taskAnimation?.updateVisible(this.isReady);
    this.updateBottomBg(this.isReady);
  }

  override stopAnim(): void {
    super.stopAnim();
    this.taskAnimation?.stopAnimation();
    this.taskNPC?.stopAnim();
  }

  override playAnim(type: TaskAnimType, x: number, done?: () => void): void {
    super.playAnim(type, x, done);
    if (type === Anim.HIDE) this.taskNPC?.playHideAnim();
  }

  /** The rewards that the order currently gives on this board, without hidden ones. */
  get shownRewards(): TaskReward[] {
    const { taskManager: manager } = this;
    return (this.task?.getDisplayRewardDatas() ?? []).filter(
      ({ type, count }) => count > 0 && manager?.rewardCondition(type, this.boardType) && !manager.isRewardHide(type),
    );
  }

  protected override resize(width: number): void {
    super.resize(width);
    const setFields = (name: string, fields: { x?: number; y?: number; width?: number; scale?: number }) => {
      const node = this.getNodeWithName(name);
      if (node) Object.assign(node, fields);
    };
    setFields('bottom_bg', { width });
    setFields('prompt', { width: width + 100 });
    setFields('task_complete', { width: width - 24 });
    const { x, ...customerLayout } = this.customerLayout;
    setFields('task_npc', { ...customerLayout, x: x - width / 2 });
    setFields('cat_place', { y: customerLayout.y + customerLayout.scale * EAR_HEIGHT });
    setFields('task_reward_bg', { x: width / 2 - REWARDS_DISTANCE });
  }

  private get customerLayout(): { readonly scale: number; readonly x: number; readonly y: number } {
    const share = clamp(
      (this.heightAboveFoot - LOW_BAR.barHeight) / (HIGH_BAR.barHeight - LOW_BAR.barHeight),
      0,
      MAX_HEIGHT_SHARE,
    );
    const between = (key: 'scale' | 'x' | 'y') => lerp(LOW_BAR[key], HIGH_BAR[key], share);
    return { scale: between('scale'), x: between('x'), y: between('y') };
  }

  private get background(): Sprite | undefined {
    return this.getComponentWithName('bottom_bg', Sprite);
  }

  /** Shows the rewards below each other. The last one is at the bottom. */
  private updateRewards(): void {
    const column = this.getNodeWithName('task_reward_bg');
    const prefab = this.getPrefabWithName('task_reward_icon');
    if (!column || !prefab) return;
    const rewards = this.shownRewards;
    column.active = rewards.length > 0;
    column.height = rewards.length * SingleRewardHeight + REWARD_PADDING;
    rewards.forEach((reward, k) => {
      const line = this.taskRewardIcons[k] ?? new TaskRewardIcon(this);
      if (!line.node) line.bindNode(this.part(prefab, column));
      this.taskRewardIcons[k] = line;
      line.show();
      line.boundNode.y = (rewards.length - k - 0.5) * SingleRewardHeight + REWARD_PADDING / 2;
      const frame = this.background?.atlas?.getSpriteFrame(rewardImageName(reward.type));
      line.updateView(reward, frame, rewards.length > 1 ? ICON_SIZE : SINGLE_ICON_SIZE);
    });
    for (const line of this.taskRewardIcons.slice(rewards.length)) line.hide();
  }
}
