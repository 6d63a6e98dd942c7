import type { ChiefCardBoxTaskModel, MainCardBoxTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import type { UnlockConditions } from '#tasks/orders/BaseGroupTask';
import { BaseTask } from '#tasks/orders/BaseTask';

/** Level of the chef pass from which card orders can be completed on the chef board. */
export const minChefLevel = (): number => packNumber('chefLevel');

export const isOpenFor = (board: BoardType | undefined): boolean =>
  board !== BoardType.CHEF || (Entry.getController('ChefPassCardViewController')?.reachedLevels ?? 0) >= minChefLevel();

/** An order that gives a box with cards of the permanent albums. */
export class MainCardTask extends BaseTask<MainCardBoxTaskModel | ChiefCardBoxTaskModel> implements UnlockConditions {
  readonly unlockProduceItems = this.configModel.unlockItems;
  readonly unlockIds: readonly string[] = [];
  readonly levelLimit = this.configModel.Levelunlockid;
  /** Id of the group to which this order belongs. The order bar has at most one order of each group. */
  readonly groupId = this.configModel.taskgroup;

  /** Part of the score by which the order bar sorts. It is higher once all rooms are built. */
  override getDefaultScore(): number {
    return Entry.getController('RoomViewController')?.roomAllBuilt() ? 110 : 95;
  }

  override isUnlocked(boardType: BoardType): boolean {
    return isOpenFor(boardType);
  }
}
