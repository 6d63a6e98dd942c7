/*
 * Draws one progress notice and keeps it current while its task counts up. The owning view places
 * and grows it with animShow, hands it a record with setData and later shifts it with animMove.
 * From then on the notice listens to the task event itself and redraws when the event carries the
 * same record. setData sets what depends only on the kind of task, and refresh sets the counter,
 * the done mark and the other icons.
 */
import { loadItemSprite } from '#board/items/itemPictures';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { MainBpTaskModel } from '#config/generated/models';
import { TaskDetailType } from '#data/enums/TaskDetailType';
import type { MainBpTaskRecord } from '#data/parts/UserMainBpTaskDataModel';
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { ChildView } from '#framework/views/ChildView';
import { cancelPictureLoad, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { BpPassCardViewTriggerType } from '../MainLinePass';
import { BpTaskView } from './BpTaskView';

const MOVE_SECONDS = 0.5;
const EASING = { easing: 'sineOut' } as const;

/** A notice at the top of the screen that shows the progress of a task. */
export class MainBpAchieveTaskItem extends ChildView<'remote/-activity/-mainLineBp/floatingtask/prefab/main_bp_achieve_task_item'> {
  private task: MainBpTaskRecord | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('click_btn', () =>
      Entry.getController('MainLineBpPassCardViewController')?.showView(BpPassCardViewTriggerType.CLICKFLOATING),
    );
    this.addEventListener(EventName.MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE, ({ datas }) => {
      // Compares record objects, not ids, so an event about another task, or about a new record
      // with the same id, leaves this notice unchanged.
      if (datas && datas === this.task) this.refresh();
    });
  }

  setData(task: MainBpTaskRecord): void {
    this.task = task;
    const row = MainBpTaskModel.getModelById(task.id);
    this.setPicture('task_bg', `task_bg_${row?.taskDetail}`);
    const icon = this.getComponentWithName('icon', Sprite);
    // Only MERGEOBJ tasks show the picture of the needed item. It is requested here, and refresh
    // leaves that icon alone.
    if (icon && row?.taskDetail === TaskDetailType.MERGEOBJ)
      void showPictureWhenLoaded(icon, () => loadItemSprite(row.taskNeedItem));
    this.refresh();
  }

  /** Shows the notice at a position and lets it grow. */
  async animShow(place: Point): Promise<void> {
    const { boundNode } = this;
    // The node is reused, so a tween left from its last appearance must stop first, or it would
    // keep changing the position and scale that are reset below.
    engine.tweens.stopAllByTarget(boundNode);
    Object.assign(boundNode, { position: place, scale: 0.3 });
    this.show();
    await tween(boundNode).to(MOVE_SECONDS, { scale: 1 }, EASING).finished();
  }

  async animMove({ x, y }: Point): Promise<void> {
    await tween(this.boundNode).to(MOVE_SECONDS, { x, y }, EASING).finished();
  }

  private refresh(): void {
    const { task } = this;
    const row = task && MainBpTaskModel.getModelById(task.id);
    if (!row) return;
    // The power icon depends on whether double bet is enabled at this moment, so it is chosen
    // again on each refresh.
    if (row.taskDetail === TaskDetailType.POWER) {
      this.setPicture('icon', BoardFuncHelper.isDoubleBetEnable(ResourceType.Power) ? 'icon07' : 'icon01');
    } else if (row.taskDetail !== TaskDetailType.MERGEOBJ) this.setPicture('icon', `icon0${row.taskDetail}`);
    this.setText('value', `${task.count}/${row.taskGoal}`);
    this.setNodeActive('value', !task.received);
    this.setNodeActive('done', task.received);
    // The animation of the task's points starts at this horizontal position.
    if (task.received) BpTaskView.worldPos = this.boundNode.worldPosition;
  }

  private setPicture(name: 'task_bg' | 'icon', frame: string): void {
    const sprite = this.getComponentWithName(name, Sprite);
    if (!sprite) return;
    // A picture that is still loading for this sprite could otherwise replace the frame that is
    // set below.
    cancelPictureLoad(sprite);
    sprite.spriteFrame = this.getAssetWithName('tex', SpriteAtlas)?.getSpriteFrame(frame);
  }
}
