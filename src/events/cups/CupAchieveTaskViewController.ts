/*
 * Opens the view with the changed progress whenever the view does not exist yet or is inactive.
 */
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CupAchieveTaskView } from './CupAchieveTaskView';

/** Shows the new progress of achievements for a few seconds. */
@registerClass('CupAchieveTaskViewController')
export class CupAchieveTaskViewController extends BaseViewController<CupAchieveTaskView> {
  override onInit(): void {
    EventManager.instance?.addListener(
      EventName.CUP_ACHIEVE_TASK_VALUE_UPDATE,
      (progress) => {
        // An active view receives the same event through its own listener, so opening it here too
        // would handle the update twice.
        if (!this.view?.isActive()) this.showView(progress);
      },
      this,
    );
  }
}
