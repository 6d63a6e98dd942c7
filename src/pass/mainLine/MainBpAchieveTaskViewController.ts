/*
 * Queues the records of changed tasks and opens the view for them. The view empties the queue
 * through takeTasks when it opens, so a record must be in the queue before showView is called.
 */
import type { MainBpTaskRecord } from '#data/parts/UserMainBpTaskDataModel';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MainBpAchieveTaskView } from './MainBpAchieveTaskView';

/** Shows the progress of daily tasks on the board. */
@registerClass('MainBpAchieveTaskViewController')
export class MainBpAchieveTaskViewController extends BaseViewController<MainBpAchieveTaskView> {
  /** Changed tasks that the window has not shown yet. */
  private tasks: MainBpTaskRecord[] = [];

  override onInit(): void {
    Entry.getManager(EventManager)?.addListener(
      EventName.MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE,
      ({ datas }) => {
        if (!datas) return;
        this.tasks.push(datas);
        this.showView();
      },
      this,
    );
  }

  takeTasks(): readonly MainBpTaskRecord[] {
    // Removes the records while returning them, so that the next opening doesn't get them again.
    return this.tasks.splice(0);
  }
}
