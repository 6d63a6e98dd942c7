import { Task } from '#framework/async/Task';
import { registerClass } from '#framework/classes/registry';
import { AntiAddictionFlow } from '#platform/AntiAddictionFlow';

/** Checks whether the player may play now, because some stores limit the play time of minors. */
@registerClass('RealNameTask')
export class RealNameTask extends Task {
  constructor(
    private readonly uid = '',
    private readonly isNew = false,
  ) {
    super();
  }

  protected async onExecute(): Promise<void> {
    await AntiAddictionFlow.start(this.uid, this.isNew);
    this.onExecuteComplete(true);
  }
}
