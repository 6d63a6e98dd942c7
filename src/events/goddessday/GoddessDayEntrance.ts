import { guideManager } from '#common/guides';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { EarningCell } from '#pass/entrance/EarningCell';
import type { GoddessDayController } from './GoddessDayController';

/** Name of the tutorial that leads to the wheel. */
export const ENTRANCE_TUTORIAL = 'GoddessDayEnterChecker';

/** Cell of the shell wheel in the order bar. It shows the number of shells and the progress of the event's pass. */
@registerClass('GoddessDayEntrance')
export class GoddessDayEntrance extends EarningCell {
  protected readonly template = 'remote/-activity/-goddessday/entrance/goddess_day_entrance';
  protected readonly changeEvent = EventName.UP_SHELL_VALUE;
  protected readonly itemPrefab = 'add_shell';

  protected get rules(): GoddessDayController | undefined {
    return Entry.getController('GoddessDayController');
  }

  protected get passRules(): BasePassCardViewController | undefined {
    return Entry.getController('GoddessDayPassViewController');
  }

  protected get count(): number {
    return this.rules?.shells ?? 0;
  }

  protected openPage(): void {
    Entry.getController('GoddessDayViewController')?.enter();
  }

  protected override showCount(): void {
    super.showCount();
    const { isFull = false } = this.rules ?? {};
    this.setNodeActive('max', isFull);
    if (isFull) this.setNodeActive('reddot', false);
  }

  /**
   * Called when a shell has arrived at the cell. Unlocks the wheel if its tutorial starts now or has started before.
   */
  protected override onArrived(): void {
    const { rules } = this;
    const guides = guideManager();
    if (!rules || !guides || rules.knowsWheel) return;
    if (guides.isGuideCheckerExecuted(ENTRANCE_TUTORIAL) || guides.checkGuideAndExecute(ENTRANCE_TUTORIAL))
      rules.unlockWheel();
  }
}
