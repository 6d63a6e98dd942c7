/*
 * Shows finished tasks in a container that grows out of the notebook's position, pauses, and
 * shrinks back to it. Opening fills the slots first and then starts the animation, whose end
 * closes the window through its controller.
 */
import type { SkyTaskRow } from '#config/skyTaskAt';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { showTask } from './showTask';

export interface DoneTasks {
  /** World position of the notebook, where the animation starts and ends. */
  readonly position: Point;
  readonly skyTasks: readonly SkyTaskRow[];
}

/**
 * `SkyTaskController` has at most 3 COUNT tasks and 1 RANK task open, so four slots fit all that
 * can be due together.
 */
const TASK_SLOTS = [0, 1, 2, 3] as const;
const SMALL_SCALE = 0.1;

/** Shows newly finished tasks, then closes automatically. */
@registerClass('SkyTaskCompletePopView')
export class SkyTaskCompletePopView extends BaseView<'remote/-activity/-sky/tasksingle/sky_task_complete_pop_view'> {
  override onOpen(done?: DoneTasks): void {
    for (const i of TASK_SLOTS) {
      const task = done?.skyTasks[i];
      this.setNodeActive(`single_item_${i}`, task !== undefined);
      if (task) showTask(this, task, `_${i}`);
    }
    playSound(AudioPath.PB_LEVEL_SHOW);
    void this.animate(done?.position);
  }

  private async animate(from: Point | undefined): Promise<void> {
    const container = this.getNodeWithName('container');
    if (container && from) {
      // The position of a node is relative to its parent, so the world position is converted
      // before the tween uses it.
      const { x, y } = container.parent?.toLocal(from) ?? from;
      await tween(container)
        .set({ x, y, scale: SMALL_SCALE })
        .to(0.5, { x: 0, y: 0, scale: 1 }, { easing: 'backOut' })
        .delay(1)
        .to(7 / 12, { x, y, scale: SMALL_SCALE }, { easing: 'quadIn' })
        .finished();
    }
    // Runs after the awaited tween, or at once if there is no start position.
    this.viewController?.hideView();
  }
}
