import { isMasked } from '#activity/popups/where';
import { Skeleton } from '#engine/components/Skeleton';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { registerClass } from '#framework/registry';
import type { LoopRun } from '../looporder/LoopRun';
import { LoopWaitCell } from '../looporder/LoopWaitCell';
import type {} from './WorkshopController';

const rules = () => Entry.getController('WorkshopController');

/** The bell among the orders. */
@registerClass('WorkshopTaskWaitView')
export class WorkshopTaskWaitView extends LoopWaitCell {
  protected readonly template = 'remote/-activity/-workShop/wait/workshop_task_wait_view';

  override onInit(): void {
    const { bell } = this;
    if (bell) bell.onEvent = (event) => event === 'yinxiao' && playSound(AudioPath.WORKSHOP_BELL);
    super.onInit();
  }

  protected get run(): LoopRun | undefined {
    return rules()?.run;
  }

  protected get isInFront(): boolean {
    return rules()?.isMainBoardViewTop() === true && !isMasked();
  }

  protected hurry(isHurried: boolean): void {
    const { bell } = this;
    const animation = isHurried ? 'idle2' : 'idle';
    if (bell && bell.animation !== animation) bell.setAnimation(animation, true);
  }

  private get bell(): Skeleton | undefined {
    return this.getNodeWithName('bell')?.getComponent(Skeleton);
  }
}
