import type { LimitCardBoxTaskModel, LimitChiefCardBoxTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import type { UnlockConditions } from '#tasks/orders/BaseGroupTask';
import { BaseTask } from '#tasks/orders/BaseTask';

/** An order that gives a card box of the current season. It has a time limit. */
export class MatchCardTask
  extends BaseTask<LimitCardBoxTaskModel | LimitChiefCardBoxTaskModel>
  implements UnlockConditions
{
  readonly unlockProduceItems = this.configModel.unlockItems;
  readonly unlockIds: readonly string[] = [];
  readonly levelLimit = this.configModel.Levelunlockid;
  /** Time limit in seconds. */
  readonly timeLimit = this.configModel.time;
  /** Price in diamonds for `keepTime` more seconds. */
  readonly keepConsume = this.configModel.keepConsume;

  get keepTime(): number {
    return packNumber('cardOrderLife');
  }

  override getScore(): number {
    return this.checkTaskComplete() ? 450 : 169;
  }
}
