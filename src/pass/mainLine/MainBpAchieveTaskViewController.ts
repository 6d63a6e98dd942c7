import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { TaskUpdate } from './MainBPController';
import type { MainBpAchieveTaskView } from './MainBpAchieveTaskView';

/** Shows on the board that a daily task has moved on. */
@registerClass('MainBpAchieveTaskViewController')
export class MainBpAchieveTaskViewController extends BaseViewController<MainBpAchieveTaskView> {
  override onInit(): void {
    Entry.getManager(EventManager)?.addListener(
      EventName.MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE,
      (update?: TaskUpdate) => {
        // Once it is open it hears for itself.
        if (!this.isViewVisible) this.showView(update);
      },
      this,
    );
  }
}
