import type { MainTaskModel } from '#config/generated/models';
import type { UnlockConditions } from './BaseGroupTask';
import { BaseTask } from './BaseTask';

/** A side order of the main board. The player has at most one at a time. */
export class SublineTask extends BaseTask<MainTaskModel> implements UnlockConditions {
  readonly unlockProduceItems = this.configModel.unlockItems;
  readonly levelLimit = this.configModel.Levelunlockid;
  readonly unlockIds = this.configModel.unlockId;

  override getDefaultScore(): number {
    return 90;
  }
}
