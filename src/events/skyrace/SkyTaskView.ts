/*
 * Shows the task rows and the next wish, and turns taps into claimed tasks, an opened wish or the
 * window of the pack. Opening draws the data already at hand, then refreshes the tasks and draws
 * again if the window is still active. A tap in a row comes back through the callback given to its
 * item, commits the task, redraws and then plays the animations. The stored lines connect the task
 * controller with the list, whose callback reads them by index, so they are replaced before the
 * item count is set.
 */
import { playerLevel } from '#activity/playerLevel';
import { startGuide } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { type SkyTaskRow, wishOf } from '#config/skyTaskAt';
import { Sprite } from '#engine/components/Sprite';
import type { Point, Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { List } from '#framework/widgets/List';
import { EnRewardType as Kind } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { closeWithEvent } from './closeWithEvent';
import { noteGiftSeen } from './noteGiftSeen';
import type {} from './SkyLimitGiftViewController';
import type { NotebookLine } from './SkyTaskController';
import { SkyTaskItem } from './SkyTaskItem';
import type {} from './SkyWishViewController';
import { showProgress } from './showTask';

const limitGift = () => Entry.getController('SkyLimitGiftViewController');
const WISH_SLOTS = [0, 1, 2] as const;
/** Delay between the animations of two rewards. */
const ITEM_DELAY_SECONDS = 0.15;

/** The notebook of the balloon race. It shows the tasks, and the progress to the next wish. */
@registerClass('SkyTaskView')
export class SkyTaskView extends BaseView<'remote/-activity/-sky/task/prefab/sky_task_view'> {
  /**
   * Row views by list node. A node that is rendered again, perhaps for another index, gets the
   * same item back.
   */
  private readonly items = new Map<Node, SkyTaskItem>();
  /**
   * The lines last taken from the task controller. The render callback of the list looks them up
   * by index.
   */
  private lines: readonly NotebookLine[] = [];
  private list: List | undefined;

  override onInit(): void {
    closeWithEvent(this);
    this.list = this.getNodeWithName('tasks')?.getComponentInChildren(List);
    this.list?.setItemRenderEvent((node, index) => {
      const line = this.lines[index];
      if (line) this.itemOf(node).showLine(line);
    });
    // The render callback is registered before this call, so the list has it from its first row
    // on.
    this.list?.init();
    this.addClickEventListenerByName('wish', () => void this.makeWish());
    // Marks the pack as seen and refreshes the red dot before the notebook hides. The pack is
    // opened from the callback of `hideView`, so the two windows follow each other.
    this.addClickEventListenerByName('gift_btn', () => {
      noteGiftSeen.mark();
      refreshRedDots(RedDotType.SkyTaskMeteor);
      this.viewController?.hideView(() => limitGift()?.tryShowGiftView('note'));
    });
    for (const event of [EventName.SKY_TASK_COMMIT, EventName.SKY_TASK_CAN_REWARD])
      this.addEventListener(event, () => this.render());
  }

  /** `byItself` is true if the notebook opened automatically. */
  override onOpen(byItself = false): void {
    trackEvent('skynote_open', {
      new_open_type: byItself ? 'auto' : 'active',
      debris_num: Entry.getController('SkyController')?.meteorPieceCount ?? 0,
    });
    // Decided once for each opening. `render` does not touch this button.
    this.setNodeActive('gift_btn', limitGift()?.canShowLimitGift() ?? false);
    this.render();
    void this.taskController?.refresh().then(() => this.isActive() && this.render());
  }

  /**
   * Runs after the opening animation. The tutorial gets the first chance to start, even if a
   * reward is waiting. The rewards of the wish are animated only if no tutorial starts and there
   * is nothing to take, neither a due task nor a wish that can be made.
   */
  override onOpenAnimationComplete(): void {
    const { dueTasks = [], wishTask } = this.taskController ?? {};
    const canTake = dueTasks.length > 0 || (wishTask !== undefined && this.taskController?.canReward(wishTask));
    if (!startGuide('SkyTaskGuideChecker') && !canTake) this.showBottleReward();
  }

  /** Animates the rewards of the next wish, one after the other. */
  showBottleReward(): void {
    // The delays are 0, 0.15 and 0.3 seconds for the slots 0, 1 and 2. A missing node is skipped
    // without moving the others forward.
    for (const i of WISH_SLOTS) {
      const thing = this.getNodeWithName(`wish_thing_${i}`);
      if (thing) this.delayCall(i * ITEM_DELAY_SECONDS, () => void FunctionsUtils.doCheckScaleAnim(thing).start());
    }
  }

  /** World bounds of a node that a tutorial points at. */
  rectOf(name: 'first_task' | 'wish_progress_node' | 'wish_reward_node'): Rect | undefined {
    // The first task has no name of its own, so it is found as the first child of the list's node.
    // The result is undefined while the list has no rows.
    const node = name === 'first_task' ? this.list?.node.children[0] : this.getNodeWithName(name);
    return node?.visibleWorldBounds;
  }

  private get taskController() {
    return Entry.getController('SkyTaskController');
  }

  /**
   * Returns the item of a list node, and creates and binds it when the node is seen for the first
   * time. Later calls must not bind again, so the map is checked before the item is stored.
   */
  private itemOf(node: Node): SkyTaskItem {
    const item = this.items.get(node) ?? new SkyTaskItem(this, (task, from) => void this.claim(task, from));
    if (!this.items.has(node)) item.bindNode(node);
    this.items.set(node, item);
    return item;
  }

  /**
   * Commits a task and celebrates it. `from` is the world position of the reward in the row, where
   * the animations start.
   */
  private async claim(task: SkyTaskRow, from: Point): Promise<void> {
    const isClaimed = await this.taskController?.commit(task);
    // The window can close while the commit is running. The result of the commit stands, but
    // nothing is drawn or animated here.
    if (!this.isActive()) return;
    // Redraws after a failed commit too, so that the row shows the current state of the task.
    this.render();
    if (!isClaimed) return;
    playSound(AudioPath.GET_FRIENDGIFTS);
    this.animatePieces(from);
    for (const reward of FunctionsUtils.convertConfigPropsToPbDatas(task.rewardId))
      FunctionsUtils.playGetRewardAnimation(reward, from);
    this.offerPack();
  }

  /**
   * Lets meteor pieces fly from the claimed row to the meteor, using the meteor's own picture.
   * Without the meteor node there is no target, and nothing happens.
   */
  private animatePieces(from: Point): void {
    const meteor = this.getNodeWithName('meteor');
    if (!meteor) return;
    const flight = {
      resourceType: ResourceType.MeteorPiece,
      addValue: 10,
      animationPoint: from,
      targetWorldPoint: meteor.worldPosition,
    };
    const picture = meteor.getComponent(Sprite)?.spriteFrame;
    Entry.getController('StatusBarViewController')?.playCustomizeResourceAmination(flight, picture);
  }

  /** Opens the window of the pack after the player has claimed a task, at most once in each event run. */
  private offerPack(): void {
    // The flag is set only when the pack can be shown. If it is not available now, a later claim
    // can still offer it.
    const record = Entry.getController('SkyController')?.record;
    if (!record || record.giftAutoShow || !limitGift()?.canShowLimitGift()) return;
    record.giftAutoShow = true;
    limitGift()?.tryShowGiftView('auto');
  }

  /**
   * Commits the wish task and moves on to the wish window after the notebook is hidden. If the
   * commit fails, the notebook stays open.
   */
  private async makeWish(): Promise<void> {
    const task = this.taskController?.wishTask;
    if (!task) return;
    this.taskController?.trackWish('note');
    if (await this.taskController?.commit(task))
      this.viewController?.hideView(() => Entry.getController('SkyWishViewController')?.showView());
  }

  /**
   * Draws the list first and then the wish. Without a wish task, the nodes of the wish keep their
   * last state.
   */
  private render(): void {
    const { taskController } = this;
    if (!taskController) return;
    this.lines = taskController.lines;
    if (this.list) this.list.numItems = this.lines.length;
    const { wishTask } = taskController;
    if (!wishTask) return;
    const canWish = showProgress(this, 'wish_bar', 'wish_progress', wishTask);
    // An open wish keeps the button visible even if the progress bar is not full, so the player
    // can return to an unfinished wish.
    this.setNodeActive('wish', canWish || Entry.getController('SkyController')?.wish.isOpen === true);
    const rewards = FunctionsUtils.convertConfigPropsToPbDatas(wishOf(wishTask, playerLevel()));
    for (const i of WISH_SLOTS) {
      // A random card is not drawn yet at this point, so the slot shows its card node instead of a
      // reward picture. An empty slot shows no reward and the count "x0".
      const isCard = rewards[i]?.type === Kind.REWARD_TYPE_RANDOM_MATCH_CARD;
      RewardManager.showReward(this.getComponentWithName(`wish_icon_${i}`, Sprite), isCard ? undefined : rewards[i]);
      this.setNodeActive(`wish_card_${i}`, isCard);
      this.setText(`wish_count_${i}`, `x${rewards[i]?.amount ?? 0}`);
    }
  }
}
