import type { MainTaskModel } from '#config/generated/models';
import type { UnlockConditions } from './BaseGroupTask';
import { BaseTask } from './BaseTask';

/** A small order. It is offered when no main order was accepted for a while. */
export class RandomLowlyTask extends BaseTask<MainTaskModel> implements UnlockConditions {
  readonly unlockProduceItems = this.configModel.unlockItems;
  readonly levelLimit = this.configModel.Levelunlockid;
  readonly unlockIds = this.configModel.unlockId;

  override getDefaultScore(): number {
    return 80;
  }
}
