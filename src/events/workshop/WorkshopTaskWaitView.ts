/*
 * Adapts the shared waiting cell to the workshop: it supplies the prefab path, the run to wait for
 * and the test for being in front, and rings when the bell's animation sends its sound event.
 */
import { isMasked } from '#activity/playerLocation';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { LoopRun } from '../looporder/LoopRun';
import { LoopWaitCell } from '../looporder/LoopWaitCell';
import type {} from './WorkshopController';

const rules = () => Entry.getController('WorkshopController');

/** The cell with the bell in the order bar. It is shown before a round of the workshop starts. */
@registerClass('WorkshopTaskWaitView')
export class WorkshopTaskWaitView extends LoopWaitCell {
  protected readonly template = 'remote/-activity/-workShop/wait/workshop_task_wait_view';

  override onInit(): void {
    const { bell } = this;
    // Set before the base class initialises, so that events are heard from then on.
    if (bell) bell.onEvent = (event) => event === 'yinxiao' && playSound(AudioPath.WORKSHOP_BELL);
    super.onInit();
  }

  protected get run(): LoopRun | undefined {
    return rules()?.run;
  }

  /**
   * While this is false, the countdown stops at 5 seconds.
   */
  protected get isInFront(): boolean {
    return rules()?.isMainBoardViewTop() === true && !isMasked();
  }
}
