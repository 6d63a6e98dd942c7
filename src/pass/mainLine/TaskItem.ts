/*
 * Draws one daily task into a `taskItem` node. `setData` stores the row and redraws everything,
 * while `updateStatus` reads the player's record again and redraws just the progress and the
 * locked or received state. The points can be shown plain, raised at once, or counted up with a
 * turning glow. The node may be reused for another row, so `setData` first stops what the previous
 * row left running.
 */
import { ItemHelper } from '#board/items/ItemHelper';
import { loadItemSprite } from '#board/items/itemPictures';
import { TaskDetailType } from '#data/enums/TaskDetailType';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { ChildView } from '#framework/views/ChildView';
import { cancelPictureLoad, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { type TaskRow, TaskType } from './dailyTasks';

const POINTS_ANIMATION_SECONDS = 1;
const LIGHT_ROTATION_SECONDS = 5;

const dailyTasks = () => Entry.getController('MainBPController');

/** A daily task with its progress and points. */
export class TaskItem extends ChildView<'remote/-activity/-mainLineBp/passcard/prefab/taskItem'> {
  private row: TaskRow | undefined;

  get Bpdata(): TaskRow | undefined {
    return this.row;
  }

  setData(row: TaskRow): void {
    this.row = row;
    // Must come before the points are set, or a running count-up would write the previous row's
    // points over them.
    this.stopGlow();
    const { taskType, taskDetail } = row;
    this.setPicture('bg', `task_bg0${taskType}`);
    this.setNodeActive('again', taskType === TaskType.FIXED);
    this.setNodeActive('high_tag', taskType === TaskType.HIGHLEVEL);
    this.setText('task_desc_label', describe(row));
    this.setPoints(this.points);
    const icon = this.getComponentWithName('task_icon', Sprite);
    // The item picture loads in the background and `setData` does not wait for it. Other kinds of
    // tasks use a frame of the prefab.
    if (icon && taskDetail === TaskDetailType.MERGEOBJ)
      void showPictureWhenLoaded(icon, () => loadItemSprite(row.taskNeedItem));
    else this.setPicture('task_icon', `icon0${taskDetail}`);
    this.updateStatus();
  }

  updateStatus(): void {
    const { row } = this;
    if (!row) return;
    // A task without a record counts as not started: 0 of its goal and not received.
    const { count = 0, received = false } = dailyTasks()?.findUserTask(row.id) ?? {};
    // Without a controller the status is undefined, so the last task is shown as locked.
    const isLocked = row.taskType === TaskType.HIGHLEVEL && !dailyTasks()?.getHighLevelTaskStatus();
    this.setNodeActive('high_task_remind', isLocked);
    for (const name of ['low_level_layer', 'label_layer'] as const) this.setNodeActive(name, !isLocked);
    for (const name of ['mask_root', 'confirm_btn'] as const) this.setNodeActive(name, received);
    const bar = this.getComponentWithName('progress', ProgressBar);
    if (bar) bar.progress = count / row.taskGoal;
    this.setText('progress_label', `${count}/${row.taskGoal}`);
  }

  /** Shows the points without the increase for a long absence. */
  showPlainPoints(): void {
    if (this.row) this.setPoints(this.row.taskBonus);
  }

  /** Shows the points with the increase for a long absence, without an animation. */
  showRaisedPoints(): void {
    // Ends a count-up that is still running, because its next step would replace the final number.
    engine.tweens.stopAllByTarget(this.boundNode);
    this.startGlow();
    this.setPoints(this.points);
  }

  /** If a long absence has increased the points, animates the increase. */
  async upGlowRemedyScore(): Promise<void> {
    const { row, points } = this;
    if (!row || points <= row.taskBonus) return;
    this.startGlow();
    // With a `taskBonus` of 10 and raised points of 30, a ratio of 0.5 shows +20.
    await tween(this.boundNode)
      .progress(POINTS_ANIMATION_SECONDS, (ratio) =>
        this.setPoints(Math.round(row.taskBonus + (points - row.taskBonus) * ratio)),
      )
      .finished();
  }

  /** Points that the task gives. After a long absence, they are higher than the row's `taskBonus`. */
  private get points(): number {
    const { row } = this;
    return row ? (dailyTasks()?.pointsOf(row) ?? row.taskBonus) : 0;
  }

  private startGlow(): void {
    const glow = this.getNodeWithName('glow');
    // An active glow already turns, so a second call must not add another endless rotation.
    if (!glow || glow.active || !this.row || this.points <= this.row.taskBonus) return;
    glow.active = true;
    tween(glow).by(LIGHT_ROTATION_SECONDS, { angle: -180 }).repeatForever().start();
  }

  private setPicture(name: 'bg' | 'task_icon', frame: string): void {
    const sprite = this.getComponentWithName(name, Sprite);
    if (!sprite) return;
    // A picture requested for the previous row could otherwise arrive later and replace this
    // frame.
    cancelPictureLoad(sprite);
    sprite.spriteFrame = this.getSpriteFrameWithName(frame);
  }

  private setPoints(points: number): void {
    this.setText('award_label', `+${points}`);
  }

  private stopGlow(): void {
    engine.tweens.stopAllByTarget(this.boundNode);
    const glow = this.getNodeWithName('glow');
    if (!glow) return;
    // The rotation runs on the glow node, not on the task's node, and repeats forever, so it has
    // to be stopped separately.
    engine.tweens.stopAllByTarget(glow);
    glow.active = false;
  }
}

function describe({ taskDetail, taskGoal, taskNeedItem }: TaskRow): string {
  // The item name is passed to the label only if the row needs an item and its name is not empty.
  const itemName = taskNeedItem && i18nManager.getLabel(ItemHelper.itemConfigForId(taskNeedItem)?.name ?? '');
  return dailyTasks()?.getTaskNameLabel(taskDetail, itemName ? [taskGoal, itemName] : [taskGoal]) ?? '';
}
