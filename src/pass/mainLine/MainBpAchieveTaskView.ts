/*
 * Takes the changed tasks from its controller on each opening and starts one showNotice call per
 * task without waiting for the others. Each call appends its notice to the visible row, waits,
 * shifts the whole row one slot to the left so that the oldest notice slides out, and then removes
 * its own. The call that empties the row hides the view.
 */
import type { MainBpTaskRecord } from '#data/parts/UserMainBpTaskDataModel';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { MainBpAchieveTaskItem } from './MainBpAchieveTaskItem';
import type { MainBpAchieveTaskViewController } from './MainBpAchieveTaskViewController';

const VISIBLE_SECONDS = 2.5;

/** Shows the progress of daily tasks as notices beside each other. Each notice disappears after a few seconds. */
@registerClass('MainBpAchieveTaskView')
export class MainBpAchieveTaskView extends BaseView<'remote/-activity/-mainLineBp/floatingtask/prefab/main_bp_achieve_task_view'> {
  /** Notices by task id. They are reused. */
  private readonly notices = new Map<string, MainBpAchieveTaskItem>();
  /** Visible notices, the oldest first. */
  private visibleNotices: readonly MainBpAchieveTaskItem[] = [];

  override onOpen(): void {
    const tasks = (this.viewController as MainBpAchieveTaskViewController).takeTasks();
    for (const task of tasks) {
      const notice = this.notices.get(task.id) ?? this.createNotice(task.id);
      // A visible notice updates itself through its own event listener, so it keeps its slot and
      // its remaining time.
      if (!notice || this.visibleNotices.includes(notice)) continue;
      this.showNotice(notice, task).catch((error: unknown) =>
        Logger.error("Can't show the notice about a task.", error),
      );
    }
  }

  override onClose(): void {
    for (const notice of this.visibleNotices) notice.hide();
    // With the list empty, a showNotice call that is still waiting finds its notice gone and
    // stops.
    this.visibleNotices = [];
  }

  private async showNotice(notice: MainBpAchieveTaskItem, task: MainBpTaskRecord): Promise<void> {
    // Counts the row before this notice joins it: the first notice gets slot 0.5, the second 1.5.
    const position = this.positionAt(this.visibleNotices.length + 0.5);
    this.visibleNotices = [...this.visibleNotices, notice];
    // animShow places the node before its first await, so setData, which can store the notice's
    // world position for the points animation, already reads the new place.
    const grown = notice.animShow(position);
    notice.setData(task);
    await grown;
    await delayPromise(VISIBLE_SECONDS);
    if (!this.isValid() || !this.visibleNotices.includes(notice)) return;
    // With a notice width of 200 and a screen width of 1000, index 0 moves from x = -400 to -600,
    // half a width past the left edge, and index 1 from -200 to -400.
    await Promise.all(this.visibleNotices.map((each, index) => each.animMove(this.positionAt(index - 0.5))));
    if (!this.isValid()) return;
    this.visibleNotices = this.visibleNotices.filter((each) => each !== notice);
    notice.hide();
    if (!this.visibleNotices.length) this.viewController?.hideView();
  }

  /** Returns a position that is `slots` notice widths away from the left edge of the screen. */
  private positionAt(slots: number) {
    const width = this.getPrefabWithName('main_bp_achieve_task_item')?.data.root.size?.[0] ?? 0;
    return { x: slots * width - engine.screen.visibleSize.width / 2, y: 0 };
  }

  private createNotice(id: string): MainBpAchieveTaskItem | undefined {
    const template = this.getPrefabWithName('main_bp_achieve_task_item');
    const parent = this.getNodeWithName('anim_node');
    if (!template || !parent) return undefined;
    const notice = new MainBpAchieveTaskItem(this);
    const node = instantiate(template);
    parent.addChild(node);
    notice.bindNode(node);
    notice.hide();
    this.notices.set(id, notice);
    return notice;
  }
}
